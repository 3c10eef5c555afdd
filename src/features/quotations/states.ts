/** The states of a quotation by code. Each kind has a code of its own for a void one. */
export const stateNames = (voided: string): Record<string, string> => ({ I: '未审核', F: '已审核', [voided]: '作废' })
