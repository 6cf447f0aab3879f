/** Signs and words that count, each list in its order. */
const lists: readonly (readonly string[])[] = [
  ...['一二三四五六七八九十', '壹贰叁肆伍陆柒捌玖拾', '①②③④⑤⑥⑦⑧⑨⑩', '❶❷❸❹❺❻❼❽❾❿', '➀➁➂➃➄➅➆➇➈➉', '➊➋➌➍➎➏➐➑➒➓', '⓵⓶⓷⓸⓹⓺⓻⓼⓽⓾', '⑴⑵⑶⑷⑸⑹⑺⑻⑼⑽', '⒈⒉⒊⒋⒌⒍⒎⒏⒐⒑', '㈠㈡㈢㈣㈤㈥㈦㈧㈨㈩', '㊀㊁㊂㊃㊄㊅㊆㊇㊈㊉', 'ⅠⅡⅢⅣⅤⅥⅦⅧⅨⅩ', '甲乙丙丁戊己庚', 'ABCDEFG', '上中下', '上下', '初中末', '头中尾'].map(signs => [...signs]),
  ...['one two three four five six seven', 'first second third fourth fifth sixth seventh', '1st 2nd 3rd 4th 5th 6th 7th', 'I II III IV V VI VII'].map(words => words.toUpperCase().split(' ')),
]

export const weekdays = [...'一二三四五六日']

const words = [...new Set(lists.flat())].sort((a, b) => b.length - a.length)
const isLatin = (word: string) => /^\w/.test(word)

/** A number in any of its costumes: 2, 二, 贰, ②, Ⅱ, B, two, second. */
export const counter = `(?:(?:${words.filter(isLatin).join('|')})(?![a-z\\d])|\\d{1,2}(?!\\d)|[${words.filter(word => !isLatin(word)).join('')}两日])`

export interface Count {
  /** Numbers of one list count together. */
  list: string
  value: number
}

/** What a counter may stand for: 一 is a number, and a Monday. */
export function readCounter(word: string): Count[] {
  if (/^\d+$/.test(word))
    return [{ list: 'digits', value: Number(word) }]
  const plain = word.toUpperCase().replace('两', '二')
  const found = lists.flatMap((list, i) => list.includes(plain) ? [{ list: String(i), value: list.indexOf(plain) + 1 }] : [])
  return weekdays.includes(word) ? [...found, { list: 'weekdays', value: weekdays.indexOf(word) + 1 }] : found
}
