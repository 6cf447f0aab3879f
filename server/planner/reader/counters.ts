import { weekdays } from '../words'

const days = [...weekdays]

/** The 1st to the 31st. */
const numbers = Array.from({ length: 31 }, (_, i) => {
  const [tens, ones] = [Math.floor((i + 1) / 10), (i + 1) % 10]
  return `${['', '十', '二十', '三十'][tens]}${' 一二三四五六七八九'[ones]!.trim()}`
})

/** Signs and words that count, each list in its order. */
const lists: readonly (readonly string[])[] = [
  numbers,
  ...['壹贰叁肆伍陆柒捌玖拾', '①②③④⑤⑥⑦⑧⑨⑩', '❶❷❸❹❺❻❼❽❾❿', '➀➁➂➃➄➅➆➇➈➉', '➊➋➌➍➎➏➐➑➒➓', '⓵⓶⓷⓸⓹⓺⓻⓼⓽⓾', '⑴⑵⑶⑷⑸⑹⑺⑻⑼⑽', '⒈⒉⒊⒋⒌⒍⒎⒏⒐⒑', '㈠㈡㈢㈣㈤㈥㈦㈧㈨㈩', '㊀㊁㊂㊃㊄㊅㊆㊇㊈㊉', 'ⅠⅡⅢⅣⅤⅥⅦⅧⅨⅩ', '甲乙丙丁戊己庚', 'ABCDEFG', '上中下', '上下', '初中末', '初中终', '头中尾', '首次三四五六七', '头二三四五六七', '首二三四五六七', '首次末', '首二末'].map(signs => [...signs]),
  ...['one two three four five six seven', 'first second third fourth fifth sixth seventh', '1st 2nd 3rd 4th 5th 6th 7th', 'I II III IV V VI VII'].map(words => words.toUpperCase().split(' ')),
]

const words = [...new Set([...lists.flat(), ...days, '两', ...numbers.slice(19, 29).map(number => number.replace('二十', '廿'))])]
const isLatin = (word: string) => /^\w/.test(word)
const longWords = words.filter(word => word.length > 1 || isLatin(word)).sort((a, b) => b.length - a.length).map(word => isLatin(word) ? `${word}(?![a-z\\d])` : word)

/** A number in any of its costumes: 2, 二, 贰, ②, Ⅱ, B, two, second. */
export const counter = `(?:${longWords.join('|')}|[${words.filter(word => word.length === 1 && !isLatin(word)).join('')}]|\\d{1,2}(?!\\d))`

export interface Count {
  /** Numbers of one list count together. */
  list: string
  value: number
}

const counts = new Map<string, Count[]>()
for (const [i, list] of [...lists, days].entries())
  list.forEach((word, at) => counts.set(word, [...counts.get(word) ?? [], { list: list === days ? 'weekdays' : String(i), value: at + 1 }]))

/** What a counter may stand for: 一 is a number, and a Monday. */
export const readCounter = (word: string): Count[] => counts.get(word.toUpperCase().replace('两', '二').replace('廿', '二十')) ?? [{ list: 'digits', value: Number(word) }]
