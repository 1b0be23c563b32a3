import { useUserInfo } from '@/store/modules/userInfo'

/** The part of a request that narrows it to the goods that the user follows. */
export const followed = () => ({ goodsCategory: useUserInfo().goodsCategoryArray })
