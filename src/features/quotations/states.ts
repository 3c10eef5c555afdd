/** The states of a quotation as tags, by code. Each kind has a code of its own for a void one. */
export const stateTags = (voided: string): Record<string, [text: string, colour: 'amber' | 'green' | 'red']> => ({
  I: ['未审核', 'amber'],
  F: ['已审核', 'green'],
  [voided]: ['作废', 'red'],
})
