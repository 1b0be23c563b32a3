/** For a person, company, customer or supplier without a picture. */
export const DEFAULT_AVATAR = '/static/img/information/default-user-img.png'
