/** Container numbers, which stand in one text with commas, may go on the next line between them, never within one. */
export const piecesOf = (text: string) => (/^[A-Z][\w,-]*$/.test(text) && text.match(/[^,]+,?/g)) || [text]
