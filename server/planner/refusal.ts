/** Why there is no answer, in words for the user. */
export class Refusal extends Error {}
