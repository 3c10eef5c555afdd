import { rounded } from '../../values'

/** The decimal number that was typed: 0 for nothing, NaN for anything else. */
export const typedNumber = (text: string) => (/^\s*([-+]?(\d+\.?\d*|\.\d+)(e[-+]?\d{1,2})?)?\s*$/i.test(text) ? Number(text) : NaN)

/** 16.1 + 48.2 + 35.7 are 100, though not in binary numbers. */
export const totalShare = (shares: number[]) =>
  rounded(
    shares.reduce((total, share) => total + share, 0),
    6,
  )
export const isWhole = (shares: number[]) => totalShare(shares) === 100
