import { textOf } from '../values'

/** Construction phases of a detailed quotation, by code. */
export const phases: Record<string, string> = { 1: '一期', 2: '二期', 3: '三期', 4: '明装' }
/** Codes and captions of the phases that a text names, in the order of building. */
export const phasesIn = (codes: unknown) => Object.entries(phases).filter(([code]) => textOf(codes).includes(code))
