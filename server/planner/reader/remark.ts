import { partOfDay } from '../words'
import { withoutStrokes } from './strokes'

/** Between places, people draw arrows and say and, then, to. */
const headLinks = /^(?:[^\u4E00-\u9FA5A-Z\d（(【《“"#¥￥⚠]|然后|接着|再去|再到|和)+/i
const signs = '\\s\\-—–~→➡⬇>＞+、，,·|｜/&'
const tailWords = /(?:[先再和到去逛在]|然后|接着|前往|打卡)+$/
const tailLinks = new RegExp(`(?:[${signs}先再和到去逛在]|然后|接着|前往|打卡)+$`)
const tailSigns = new RegExp(`[${signs}。；;]+$`)

/** What is said before a place, and after it. */
export const lead = (text: string) => text.replace(headLinks, '').replace(tailLinks, '').trim()
export const trail = (text: string) => paired(text.replace(headLinks, '').replace(tailSigns, '').trim())
export const saysMuch = (text: string) => /[\u4E00-\u9FA5A-Z\d]{2}|\d [点元]/i.test(withoutStrokes(text))

const brackets = ['（）', '()', '【】', '“”']

/** Without the brackets that have lost their other half. */
function paired(text: string): string {
  const letters = [...text]
  for (const [opens, closes] of brackets.map(pair => [...pair])) {
    const open: number[] = []
    letters.forEach((letter, i) => {
      if (letter === opens)
        open.push(i)
      else if (letter === closes && open.pop() === undefined)
        letters[i] = ''
    })
    open.forEach(i => letters[i] = '')
  }
  return letters.join('').trim()
}

/** What stands before a place and is no part of its sentence: a time, or the end of another thought. */
const standsApart = new RegExp(`^(?:周末|${partOfDay}|当[天晚]|顺路|顺便|[先再又\\s]|最后)*$|[，,：:；;！!？?）)\\]】\\s]$|\\d(?: ?点半?|[:：]\\d{2})$`)

/** 看升旗 says more than where that is. */
const isDeed = /^[看爬骑登喂坐]/

/** What is said of a place, in the writer's words: 9:00，喂海鸥 beside its name, or with it where the sentence needs it, as in 只在翠湖边上坐了坐. */
export function remark(before: string, word: string, after: string, name = word): string {
  const [first, last] = [lead(before), trail(after)]
  // 苏堤 is more than its lake, 西湖, and 武康路 more than 武康大楼.
  const isOwn = isDeed.test(word) || ![...word].some(letter => name.includes(letter)) || (/[路街湖堤桥]$/.test(word) && !name.includes(word.at(-1)!))
  if (isOwn || (saysMuch(first) && !standsApart.test(before.replace(headLinks, '').replace(tailWords, ''))))
    return trail(`${before.replace(headLinks, '')}${word}${after}`)
  return paired([first, last].filter(part => saysMuch(part) && !/^.{0,2}[:：]$/.test(part)).join('，'))
}
