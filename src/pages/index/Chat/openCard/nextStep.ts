import { organisationRouteOf, realNameRouteOf, type Profile } from '@/pages/my/rules'

/** The page of the first certification step that the user lacks. */
export const findNextStep = (profile: Profile) =>
  profile.isIdentification
    ? (organisationRouteOf(profile) ?? '/pages/my/myOrg/joinOrganiz')
    : realNameRouteOf(profile)
