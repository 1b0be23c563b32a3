/** Whether the text is a mobile number of the mainland. */
export const isMobile = (text: string) => /^1[3-9]\d{9}$/.test(text)
