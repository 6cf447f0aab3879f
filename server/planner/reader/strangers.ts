import type { TravelNote } from './index'
import { partOfDay } from '../words'

const MOST = 12

/** What stands between names, and what people say before one. */
const breaks = /[^\u4E00-\u9FA5A-Z]+|然后|接着|再去|再到/i
const before = new RegExp(`^(?:第.天|${partOfDay}|打卡|前往|参观|[逛去到吃住])+`)
/** Things that stand everywhere under the same name. */
const everywhere = /停车场|游客中心|售票处|地铁站|公交站|服务区|卫生间|洗手间|^.?(?:酒店|民宿|宾馆|超市|便利店|早餐店|火锅店|咖啡店|咖啡馆)$/

/** Parts of the text that may be names of places nobody here knows. */
export function strangersIn({ days }: TravelNote): string[] {
  const texts = days.flat().flatMap(entry => entry.kind === 'text' ? [entry.text] : entry.kind === 'place' ? [entry.note] : [])
  const parts = texts.flatMap(text => text.split(breaks)).map(part => part.replace(before, ''))
  return [...new Set(parts)].filter(part => part.length >= 3 && part.length <= 12 && !everywhere.test(part)).slice(0, MOST)
}
