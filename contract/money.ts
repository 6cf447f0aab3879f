/** In yuan: more than any expense. */
export const MOST_MONEY = 999_999_999.99
