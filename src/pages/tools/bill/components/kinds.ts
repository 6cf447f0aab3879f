/** What the figures of a relation tell, and where the sum stands that each of them opens. */
export const kinds = {
  应收: { figure: 'needGetMoney', paid: 'need_give_you' },
  应付: { figure: 'needPayMoney', paid: 'you_need_give' },
  已收: { figure: 'finishGetMoney', paid: undefined },
  已付: { figure: 'finishPayMoney', paid: undefined },
} as const

export type Kind = keyof typeof kinds
