/**
 * Latin letters with spaces, or two to twenty Chinese characters. A dot joins the parts of other peoples' names:
 * 买买提·艾力. Keyboards write it in several ways.
 */
export const isName = (name: string) =>
  /^[A-Za-z\s]{1,20}$/.test(name) || /^(?=.{2,20}$)\p{Script=Han}+(?:[·•・‧．.]\p{Script=Han}+)*$/u.test(name)
