/** Results as a gateway sends them that writes null for whatever it does not know. */

const withNulls = (isNull: (field: string, value: unknown) => boolean) => (result: unknown) =>
  JSON.parse(
    JSON.stringify(result, (field, value) => (field && isNull(field, value) ? null : value)),
  ) as unknown

/** The rows of a page stay, so that the lists inside them are met. */
export const withNullLists = withNulls((field, value) => Array.isArray(value) && field !== 'list')

/** A record keeps its own id. */
export const withNullValues = withNulls((field, value) => typeof value !== 'object' && field !== 'id')
