/** For records without a picture of their own. */
export const MEMBER_PICTURE = '/static/img/information/default-user-img.png'
export const PRODUCT_PICTURE = '/static/img/information/default-goods-img.png'
