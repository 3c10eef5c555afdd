import { textOf } from '../../values'

export const urgencies: Record<string, string> = { 0: '一般', 1: '紧急', 2: '非常紧急' }
/** Records join their systems by ";", saves by ",". */
export const systemIds = (stored: unknown) => textOf(stored).replaceAll(';', ',')
/** The picker of an intention's designer. */
export const designers: [string, Record<string, string>] = ['html/pub/selUSERS', { ROCLASS: '050' }]
