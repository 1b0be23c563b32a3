/** For records without a picture of their own. */
export const PRODUCT_PICTURE = '/static/img/information/default-goods-img.png'
