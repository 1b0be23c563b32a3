/** An address up to its first "区", or else up to its first "市"; `undefined` when it has neither. */
export const districtOf = (address: string) => (/^.*?区/.exec(address) ?? /^.*?市/.exec(address))?.[0] ?? ''
