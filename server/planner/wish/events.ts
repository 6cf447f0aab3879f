import { any, trains, vehicles } from '../words'
import { works } from './partsOfDay'

/** What happens at a time that the text tells. Who `lands` is still on his way into town. Who `goes` then is on his way home, who `leaves` has to be at the station, or to give back his room or his car. */
export type Event = 'lands' | 'comes' | 'free' | 'wakes' | 'goes' | 'leaves' | 'flies' | 'rides' | 'rests'

const lodging = '(?:酒店|宾馆|民宿|房|宿舍|营地|住处)'
const flight = '(?:飞机|航班|起飞|飞(?![机到]))'
const ride = `(?:${trains}|车|船)`

const lands = any(`到(?!${lodging}|家) 抵达 进站 落地 降落 下飞机 下${ride} 出站 出机场 落`)
const comes = any(`到 入住 见 [汇会]合 完 结束 散 下班 下课 放学 收工 开始 过去`)
const goes = any(`(?<!不)走 (?<!不)回(?!${lodging}) 返 离开 登机 上${ride} 赶${ride} 到家`)
const leaves = any('退房 还车 [到去送]机场 [到去]\\S{0,2}站 集合')

/** 五点前必须, 三点得 */
const due = '(?:[以之]?前)?(?:必须|就?[得要])?'
const soon = '[^，。,；;\\n]{0,5}?'

/** Said right behind the time. Of two that fit, the nearer one holds, else the first. */
const behind: { event: Event, example: string, words: RegExp }[] = [
  { event: 'rests', example: '八点之前回酒店 / 九点睡觉', words: new RegExp(`^${due}${soon}(?:回${lodging}|睡|休息)`) },
  { event: 'leaves', example: '八点前要到火车站', words: new RegExp(`^[以之]?前${soon}(?:到|结束)`) },
  { event: 'lands', example: '八点到长沙', words: new RegExp(`^(?![^，。]{0,4}[玩逛待要]到)${soon}${lands}`) },
  { event: 'comes', example: '中午考完', words: new RegExp(`^(?![^，。]{0,4}[玩逛待要]到)${soon}${comes}`) },
  { event: 'flies', example: '九点的飞机', words: new RegExp(`^${due}${soon}${flight}(?!到|落地)`) },
  { event: 'rides', example: '五点的高铁回', words: new RegExp(`^${due}${soon}${ride}(?!到|进站)`) },
  { event: 'goes', example: '三点走', words: new RegExp(`^${due}${soon}${goes}`) },
  { event: 'leaves', example: '五点前送机场', words: new RegExp(`^${due}${soon}${leaves}`) },
  { event: 'wakes', example: '十点起床', words: new RegExp(`^${soon}(?:起床|起得来|醒)`) },
  { event: 'free', example: '两点以后才有空', words: new RegExp(`^${soon}${any('有空 有时间 没事 自由 归我 出门 出发 安排')}`) },
  { event: 'free', example: '七点以后，吃什么', words: /^[以之]?后(?=[，。,\s]|$)/ },
]

/** Said before it: 落地浦东早上九点, 返程高铁17:40. */
const near = '[^，。,；;！!？?\\n\\d]{0,8}$'
const inFront: typeof behind = [
  { event: 'wakes', example: '睡到十一点', words: /睡到$/ },
  { event: 'lands', example: '飞机到成都是下午3点 / 到西安大概晚上9点', words: /(?<![玩逛待住忙睡等开回送直上见聊])到(?![时家底处]|酒店)(?:站|[^，。,；;！!？?\n\d]{2,8})$/ },
  { event: 'flies', example: '飞机11:00', words: new RegExp(`(?:飞机|航班|起飞|登机)${near}`) },
  { event: 'rides', example: '末班高铁22:10', words: new RegExp(`(?:末班|返程|${trains}|发车)${near}`) },
  { event: 'lands', example: '落地浦东早上九点', words: new RegExp(`(?:落地|到达|抵达)${near}`) },
  { event: 'comes', example: '忙到中午 / 办完事差不多两点', words: new RegExp(`(?:[^\\s，。]完|结束|下班|放学|(?:忙|${works})到)${near}`) },
]

/** 八点回上海的高铁 */
const vehicleHome = new RegExp(`^[^，。,；;\\n]{1,8}?的(${vehicles})(?!站)`)

/** What happens at the time that stands there; `last` is where the text told one before, `next` where it tells another. */
export function eventAt(text: string, { start, end }: { start: number, end: number }, last = 0, next?: number): Event | undefined {
  // 上午补课到一点半 tells when it ends.
  const after = next === undefined ? text.slice(end) : text.slice(end, next).replace(/[到至]$/, '')
  const [nearest] = behind.flatMap(({ event, words }) => {
    const match = after.match(words)
    return match ? [{ event, length: match[0].length }] : []
  }).sort((a, b) => a.length - b.length)
  const [, vehicle] = (nearest?.event === 'goes' && after.match(vehicleHome)) || []
  if (vehicle)
    return /[飞航]/.test(vehicle) ? 'flies' : 'rides'
  return nearest?.event ?? inFront.find(({ words }) => words.test(text.slice(last, start)))?.event
}
