/** What is computed from the rest, belongs to a save, or only says how a line is shown. */
const notTyped = new Set([
  'isMore',
  'detailInfo',
  'orderWeight',
  'orderOriginAmount',
  'orderAmountInfund',
  'orderAmountPayment',
  'totalCost',
  'scenes',
  'confirmTheSameNameFlag',
])

const isNothing = (value: unknown) => value === null || value === '' || value === 0

/** Two of them differ when the user has changed the document in between. */
export const fingerprint = (document: object) =>
  JSON.stringify(document, (field, value: unknown) =>
    notTyped.has(field) || isNothing(value) ? undefined : value,
  )
