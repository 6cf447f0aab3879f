import { form } from '@/utils/core/fun'

export type FieldType = 'number' | 'text' | 'textarea' | 'userId' | 'price'

interface Field {
  /** None: the page says how long a text may be. */
  longest?: number
  keyboard?: 'numeric' | 'decimal'
  /** What the field is to hold after a change. */
  cleaned?: (typed: string) => string | number
}

const digits: Field = { longest: 20, keyboard: 'numeric', cleaned: form.numberRegular }

export const fields: Record<FieldType, Field> = {
  number: digits,
  userId: digits,
  price: { longest: 9, keyboard: 'decimal', cleaned: form.priceCheck },
  text: {},
  textarea: { longest: 200 },
}
