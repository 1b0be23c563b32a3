/** The labels of an answer's fields, each with what the answer holds there. */
export const toFigures = (labels: Record<string, string>, answer: object | null) =>
  Object.entries(labels).map(([field, label]): [string, unknown] => [
    label,
    (answer as Record<string, unknown> | null)?.[field],
  ])
