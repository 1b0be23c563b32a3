/** A gateway path, one segment a value: gatewayPath`/erp/goods/queryGoodsDetailById/${id}`. */
export function gatewayPath(texts: TemplateStringsArray, ...values: (string | number)[]) {
  return String.raw({ raw: texts }, ...values.map(toSegment))
}

// A segment of dots alone would climb out of its path, also when it is escaped.
const toSegment = (value: string | number) =>
  /^\.+$/.test(String(value)) ? '_' : encodeURIComponent(String(value))
