export const DEFAULT_AVATAR = '/static/img/information/default-user-img.png'
