import type { Key } from './calculator'
import { expect, it } from 'vitest'
import { lackOf, press, resultOf } from './calculator'
import { shortened, typed } from './price'

it.each([
  ['0.00', '.5', '0.5'],
  ['0.00', '007', '7'],
  ['12.3', '45', '12.34'],
  ['123456789', '0.25', '123456789.25'],
  ['1.', '.', '1.'],
  ['0', '.', '0.'],
])('%s and the keys %s make %s', (price, keys, result) => expect([...keys].reduce(typed, price)).toBe(result))

it.each([['17', ''], ['0.005', ''], ['999999999.99', ''], ['1000000000', '金额最多'], ['9.99999999998e+23', '金额最多'], ['0.004', '没有数值'], ['0.0', '没有数值'], ['-2', '没有数值'], ['-', '没有数值'], ['Infinity', '没有数值']])(
  'the calculator says of %s as a price: "%s"',
  (entry, lack) => expect(lackOf(entry).startsWith(lack) && !lackOf(entry) === !lack).toBe(true),
)

it('takes back what was typed last', () => {
  expect(['7', '0.00', '12.5'].map(shortened)).toEqual(['0', '0.0', '12.'])
})

it.each([
  ['2+3×4=', '2 + 3 × 4 =', '14'],
  ['05', '', '0'],
  ['0.', '', '0.'],
  ['.', '', ''],
  ['-3×-2=', '-3 × -2 =', '6'],
  ['1+×÷', '1 ÷', ''],
  ['1×+', '1 ×', ''],
  ['5÷0=', '5 ÷ 0 =', 'Infinity'],
  ['5÷0=7', '5 ÷ 0 =', '7'],
  ['5÷0=+', '5 ÷ 0 =', ''],
  ['12+5==', '17', ''],
  ['12+5==3+', '173 +', ''],
  ['12+5=×', '17 ×', ''],
  ['12+5=<<<', '12 + 5', ''],
  ['12+5=<<<3×', '12 + 53 ×', ''],
  ['12+=', '12 +', '12'],
  ['12+5=<<×', '12 + 5 ×', ''],
])('the keys %s show %s and %s', (keys, top, bottom) => {
  const pressed = [...keys].map(key => key === '<' ? 'back' : key) as Key[]
  expect(pressed.reduce(press, { top: '', bottom: '' })).toEqual({ top, bottom })
})

it.each([
  ['0.1 + 0.2', '0.3'],
  ['1 ÷ 3', '0.333333333333'],
  ['2 ÷ 3', '0.666666666667'],
  ['10 - 4 - 3', '3'],
  ['8 ÷ 4 × 2', '4'],
  ['12 --3', '15'],
  ['1e+21 × 1', '1e+21'],
  ['0 × -1', '0'],
  ['0 ÷ 0', 'NaN'],
])('%s is %s', (expression, result) => expect(resultOf(expression)).toBe(result))
