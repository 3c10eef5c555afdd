/** The decimal number that was typed: 0 for nothing, NaN for anything else. Stricter than `readNumber`, as these texts are sent as typed. */
export const typedNumber = (text: string) => (/^\s*([-+]?(\d+\.?\d*|\.\d+)(e[-+]?\d{1,2})?)?\s*$/i.test(text) ? Number(text) : NaN)
