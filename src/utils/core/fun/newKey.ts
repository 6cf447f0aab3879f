/**
 * Names the one thing that a form sends, from its opening until the server has it: sent again after a lost answer,
 * changed or not, it stays one.
 */
export const newKey = (): string => crypto.randomUUID?.() ?? Array.from(crypto.getRandomValues(new Uint32Array(4)), part => part.toString(36)).join('-')
