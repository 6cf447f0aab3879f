/*
 * Rewrites a text so that variant spellings, English times and weekdays, and shortened phrases
 * take the one form that the readers' patterns expect. Each entry of the table pairs a pattern
 * with its replacement, and the entries run one after another over the same string. What comes out
 * can differ in length from what was typed, so positions found in it don't fit the original.
 */
import { english } from '../dates'
import { numeral } from '../numbers'
import { readWeekday, weekday, weekdays } from '../words'

/**
 * The place in the list gives the value: `three` stands at index 2 and becomes 3, so the order
 * must stay.
 */
const numbers = ['one', 'two', 'three', 'four', 'five', 'six', 'seven', 'eight', 'nine', 'ten']

/** What people write in several ways, each with the one that is read here. */
const ways: { example: string, words: RegExp, plain: string | ((...word: string[]) => string) }[] = [
  { example: '３天', words: /[\uFF10-\uFF19]/g, plain: digit => digit.normalize('NFKC') },
  { example: '厦门　　三天', words: /\s{2,}|\u3000/g, plain: blanks => blanks.includes('\n') ? '\n' : ' ' },
  { example: '唔好去长隆', words: /唔(?:好|使)?(?=[去想要看睇])/g, plain: '不' },
  { example: '睇海', words: /睇/g, plain: '看' },
  { example: '世界之窗：别, 宽窄巷子×', words: /\s*[:：]\s*(?:别|不[要去看]?|no)(?=[，。；;\s]|$)|[×✗✕](?=[，。,；;\s]|$)/gi, plain: '❌' },
  { example: 'three days', words: new RegExp(`\\b(?:${numbers.join('|')})\\b`, 'gi'), plain: word => String(numbers.indexOf(word.toLowerCase()) + 1) },
  { example: '9:30pm', words: /(\d{1,2})(?:[:.](\d{2}))?\s*([ap])\.?m\b\.?/gi, plain: (_, hour, minutes = '', half) => `${half!.toLowerCase() === 'a' ? '上午' : '下午'}${hour}${minutes ? `:${minutes}` : '点'}` },
  { example: 'Friday to Sunday', words: /\b(?:mon|tues|wednes|thurs|fri|satur|sun)days?\b/gi, plain: word => `周${weekdays[english.indexOf(word.slice(0, 3).toLowerCase())]}` },
  { example: '云南3月5天', words: /月(?=\d{1,2}天)/g, plain: '月，' },
  { example: '海口到三亚环岛 / 从海口出发环岛', words: /(?:(?:海口|三亚)到?)+环岛(?!路)|(?<=(?:海口|三亚)[^海]{0,8})环岛(?!路)/g, plain: '海南环岛' },
  { example: '内蒙看草原', words: /内蒙(?!古)/g, plain: '内蒙古' },
  { example: '早8晚5', words: new RegExp(`[早朝](${numeral})点?到?[，,\\s]*晚(${numeral})点?(?!\\d)`, 'g'), plain: (_, from, to) => `早上${from}点到晚上${to}点` },
  { example: '下个礼拜天', words: new RegExp(`(?:(下+)个?)?(${weekday})(?!天)`, 'g'), plain: (_, next = '', day) => `${next}周${weekdays[readWeekday(day!)]}` },
  { example: '今晚有空', words: /([今明当])晚(?![上会餐饭])/g, plain: '$1天晚上' },
  { example: '周五六日', words: new RegExp(`周[${weekdays}]{2,}(?![楼整早天个大点])`, 'g'), plain: days => [...days.slice(1)].map(day => `周${day}`).join('') },
]

/**
 * Each way sees what the earlier ones left, so their order counts: `three pm` first becomes `3 pm`
 * and then 下午3点, and ３月５天 needs its digits narrowed before the comma can go in, giving 3月，5天.
 */
export const plainly = (text: string) => ways.reduce((text, { words, plain }) => text.replace(words, plain as string), text)
