/** Latin letters with spaces, or two to five Chinese characters. */
export const isName = (name: string) => /^[A-Za-z\s]{1,20}$|^[\u4E00-\u9FA5]{2,5}$/.test(name)
