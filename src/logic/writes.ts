/** Counts what may have changed on the server, so that a list that comes back into view knows whether its rows may be old. */
let count = 0
export const writesSoFar = () => count
/** Also after a refusal, since it often says that a colleague was quicker. */
export const noteWrite = () => void count++
