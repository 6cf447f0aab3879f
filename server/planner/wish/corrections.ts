import { findNames } from '../names'
import { numeral } from '../numbers'
import { nearDay, partOfDay, takesBack, weekday } from '../words'

/** Whoever says so takes back what he said before. */
const takesBackAny = new RegExp(`${takesBack}|(?<=[，,、\\s])[哦噢啊呃额]*不是(?=[，,、\\s])|(?<=(?:本来|原本|原定|原计划|原先)[^。！\\n]{0,20}[，,])(?:现在|后来|结果)(?=[^，。]{0,3}周)|(?<=(?:本来|原本|原定|原计划|原先)[^。！\\n]{0,30}[，,])还是(?=[去到改](?!过))|(?<=[，,])不(?=[，,])|(?<=[，,、…\\s])[呃额](?=[，,、…\\s]+周)`, 'gi')

/** What can be said anew in a few letters. */
const facts = [`下*${weekday}`, `${numeral}号`, nearDay, `${partOfDay}?${numeral}点半?`, `(?<!第|最后|末)${numeral}\\s*(?:天|日(?!号))`, `${numeral}\\s*[晚夜](?!上)`, `${numeral}\\s*个?人`, '(?:\\d{3,}|[一二两三四五六七八九十]+[百千万][一二三四五六七八九]?)\\s*[元块]?'].map((words) => {
  const pattern = new RegExp(words, 'g')
  return (text: string) => [...text.matchAll(pattern)].map(({ index, 0: word }) => ({ word, start: index, end: index + word.length }))
})
const placesIn = (text: string) => findNames(text, ['city', 'region', 'town', 'sight'])

/** In letters, it follows so soon, and what it takes back was said so lately. */
const SOON = 30
const LATELY = 200

/** The text as it was meant: 去成都，哦不，去重庆，三天 wishes for 重庆 alone. */
export function corrected(given: string): string {
  let text = given
  for (const { index, 0: word } of [...given.matchAll(takesBackAny)].reverse()) {
    let [before, after] = [text.slice(0, index), text.slice(index + word.length)]
    const soon = () => after.slice(0, SOON).split(/[。！!\n]/)[0]!
    for (const find of [...facts, placesIn]) {
      const [said] = find(soon())
      const from = Math.max(before.length - LATELY, 0)
      const old = said && find(before.slice(from)).at(-1)
      if (old) {
        before = before.slice(0, from + old.start) + said.word + before.slice(from + old.end)
        after = after.replace(said.word, '')
      }
    }
    text = `${before}，${after}`
  }
  return text
}
