import { MOST_MONEY } from '@contract/money'

// A calculator of two lines: the expression so far, and the number that is being typed or was worked out.

export interface Lines { top: string, bottom: string }

export const digits = ['7', '8', '9', '4', '5', '6', '1', '2', '3', '.', '0', '00'] as const
export const operators = ['÷', '×', '+', '-'] as const
type Operator = typeof operators[number]
export type Key = typeof digits[number] | Operator | '=' | 'back'

const isOperator = (key: Key): key is Operator => /^[÷×+-]$/.test(key)
const isError = (text: string) => /Infinity|NaN/.test(text)
const isOpen = (text: string) => /[.-]$/.test(text)
const endsWithNumber = (text: string) => /\d$/.test(text)
const withoutSign = (text: string) => text.slice(0, -2)

/** A number continues one that the expression ends with. */
const joined = (top: string, entry: string) => top ? `${top}${endsWithNumber(top) ? '' : ' '}${entry}` : entry

export function press({ top, bottom }: Lines, key: Key): Lines {
  const entry = isError(bottom) ? '' : bottom
  if (key === 'back')
    return isError(bottom) ? { top, bottom: '' } : bottom ? { top, bottom: bottom.slice(0, -1) } : { top: top.split(' ').slice(0, -1).join(' '), bottom: '' }
  if (key === '=')
    return evaluated({ top, bottom: entry })
  if (isOperator(key))
    return isError(bottom) ? { top, bottom: '' } : operated({ top, bottom }, key)
  return { top, bottom: extended(entry, key) }
}

function extended(entry: string, key: string): string {
  if (key === '.')
    return !entry || /[.e]/.test(entry) ? entry : `${entry}.`
  return entry === '0' || (key === '00' && !entry) ? entry : entry + key
}

function operated({ top, bottom: entry }: Lines, operator: Operator): Lines {
  if (isOpen(entry))
    return { top, bottom: entry }
  if (entry)
    return { top: `${top.endsWith('=') ? entry : joined(top, entry)} ${operator}`, bottom: '' }
  if (operator === '-')
    return { top, bottom: '-' }
  if (operator === '+' || !top)
    return { top, bottom: '' }
  return { top: `${endsWithNumber(top) ? top : withoutSign(top)} ${operator}`, bottom: '' }
}

function evaluated({ top, bottom: entry }: Lines): Lines {
  if (isOpen(entry) || !(entry || top))
    return { top, bottom: entry }
  if (entry && top.endsWith('='))
    return { top: entry, bottom: '' }
  if (entry || endsWithNumber(top)) {
    const expression = entry ? joined(top, entry) : top
    return { top: `${expression} =`, bottom: resultOf(expression) }
  }
  return { top, bottom: resultOf(withoutSign(top)) }
}

const NUMBER = /^-?(?:\d+\.?\d*|\.\d+)(?:e[+-]?\d+)?/

/** Works out an expression of the calculator's own signs, and nothing else. */
export function resultOf(expression: string): string {
  let rest = expression.replaceAll(' ', '')
  let total = 0
  let sign = 1
  let product = take()
  while (rest) {
    const operator = rest[0]
    rest = rest.slice(1)
    const next = take()
    if (operator === '×') {
      product *= next
    }
    else if (operator === '÷') {
      product /= next
    }
    else {
      total += sign * product
      sign = operator === '-' ? -1 : 1
      product = next
    }
  }
  return textOf(total + sign * product)

  function take(): number {
    const [number = ''] = NUMBER.exec(rest) ?? []
    rest = number ? rest.slice(number.length) : ''
    return number ? Number(number) : Number.NaN
  }
}

function textOf(value: number): string {
  return Number.isInteger(value) ? String(value + 0) : String(Number(value.toPrecision(12)))
}

/** Why no price can be taken from an entry; nothing when one can. */
export function lackOf(entry: string): string {
  const cents = Math.round(Number(entry) * 100)
  return !(cents > 0) || isError(entry) ? '没有数值可保存' : cents > MOST_MONEY * 100 ? `金额最多${MOST_MONEY}元` : ''
}
