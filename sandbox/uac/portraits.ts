import type { Gateway } from '../http.ts'
import { companyPictureOf, portraitOf } from '../portraits.ts'
import type { State } from '../state.ts'

/** Serves the drawn pictures, and gives each sample account his own. */
export function hangPortraits(gateway: Gateway, { im }: State) {
  for (const [kind, draw] of Object.entries({ users: portraitOf, companies: companyPictureOf }))
    gateway.get(`/oss/portraits/${kind}/:id`, c => {
      const picture = draw(c.req.param('id'))
      return picture
        ? c.body(picture, 200, { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=3600' })
        : c.notFound()
    })
  for (const [userId, { profile }] of im.accounts)
    if (!profile.userAvatar && portraitOf(userId)) profile.userAvatar = `/oss/portraits/users/${userId}`
}
