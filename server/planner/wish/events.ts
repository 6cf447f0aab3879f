import { any, trains, vehicles } from '../words'
import { works } from './partsOfDay'

/** What happens at a time that the text tells. */
export type Event = 'comes' | 'free' | 'wakes' | 'leaves' | 'flies' | 'rides' | 'rests'

const comes = any('进门 让进 靠岸 靠港 到 抵 抵达 到达 进站 落地 着陆 降落 落(?=[\\u4E00-\\u9FA5]) 下飞机 下高铁 下火车 下动车 下车 下船 下机 过关 过得了关 过境 出站 出机场 出关 入住 签到 见 见面 汇合 会合 碰头 忙完 考完 开完 办完 上完 弄完 打完 交完 讲完 比完 看完 吃完 完事 完 结束 (?<!解)散 散会 散场 下班 下课 放学 收工 解放 开始 过去')
const free = any('有空 有时间 没事 空出来 自由 归我 归自己 是我的 属于我 出门 出得了门 能出 去出 出去 出发 安排')
const wakes = any('起床 起得来 睡醒 醒 叫我 喊我')
const rests = any('回酒店 回宾馆 回民宿 回房间 回房 回宿舍 回营地 回住处 睡觉 睡 上床 熄灯 查寝 休息 门禁 锁门')
const leaves = any('赶去 赶往 (?<!不)走 (?<!不)回(?!酒店|宾馆|民宿|房|宿舍|营地|住处) 返 离开 离店 离港 退房 交房 还车 登机 上车 上火车 上高铁 上飞机 上船 发车 开车 往回 赶车 赶飞机 赶火车 赶高铁 送机场 送机 到机场 去机场 去车站 到车站 到火车站 到高铁站 到家 接孩子 接娃 集合 解散')
const flight = '(?:飞机|航班|起飞|飞(?![机到])|登机)'
const ride = `(?:${trains}|末班车|那趟车|车|船票?|[返回]程票|上火车|上高铁|上车|发车)`
const notComing = '(?!到|站接|落地|进站)'

/** 五点前必须 */
const due = '(?:[以之]?前)?(?:必须|[一就都]?定?[得要])?'

/** Said right behind the time. Of two that fit, the nearer one holds. */
const behind: { event: Event, example: string, words: RegExp }[] = [
  { event: 'rests', example: '八点之前回酒店 / 九点睡觉', words: new RegExp(`^${due}[^，。,；;\\n]{0,5}?${rests}`) },
  { event: 'comes', example: '八点到长沙 / 中午考完', words: new RegExp(`^(?![^，。]{0,4}[玩逛待嗨呆得要]到|[以之]?前[^，。]{0,3}到(?:机场|\\S{0,2}站|家))[^，。,；;\\n]{0,5}?${comes}`) },
  { event: 'flies', example: '九点的飞机', words: new RegExp(`^${due}[^，。,；;\\n]{0,4}?${flight}${notComing}`) },
  { event: 'rides', example: '五点的高铁回', words: new RegExp(`^${due}[^，。,；;\\n]{0,4}?${ride}${notComing}`) },
  { event: 'leaves', example: '三点走 / 五点前送机场', words: new RegExp(`^${due}(?:[得要]到|[^，。,；;\\n]{0,6}?${leaves})|^之?前[^，。,；;\\n]{0,6}?(?:到(?!不了)|结束)`) },
  { event: 'wakes', example: '十点前出不了门 / 十二点以前我不是人，别给我排东西', words: /^[以之]?前[^。\d]{0,8}?(?:出不了门|不出门|[起醒]不来|[叫喊]不[醒动]|不起床?|不见人|不是人|不营业|[别勿谁](?:[给来]我)?(?:[叫喊吵找]|安?排(?!太满|满|队)))/ },
  { event: 'rests', example: '五点以后不要安排活动', words: /^[以之过往]?后[^，。\d]{0,4}?[不别勿甭][要想用能再]*(?:[给帮]我们?)?(?:安?排|出门|出去|[动走逛玩])/ },
  { event: 'wakes', example: '十点起床', words: new RegExp(`^[^，。,；;\\n]{0,5}?${wakes}`) },
  { event: 'free', example: '两点以后才有空', words: new RegExp(`^[^，。,；;\\n]{0,5}?${free}`) },
]

/** What may stand between a word and its time: 落地浦东早上九点, 返程航班17:40. */
const soon = '[^，。,；;！!？?\\n\\d]{0,8}$'
const inFront: typeof behind = [
  { event: 'wakes', example: '睡到十一点', words: /睡到$/ },
  { event: 'comes', example: '每天早上直播到十点', words: new RegExp(`${works}到$`) },
  { event: 'rests', example: '每天逛到四点', words: /(?:每天|天天)[^，。]{0,4}[玩逛耍排]到$/ },
  { event: 'flies', example: '起飞11:00', words: new RegExp(`(?:起飞|航班|飞机|登机)${soon}`) },
  { event: 'rides', example: '末班高铁22:10', words: new RegExp(`(?:末班车?|最后一班|[返回]程|${trains}|发车|的车)${soon}`) },
  { event: 'comes', example: '忙到中午 / 办完事差不多两点', words: new RegExp(`(?:落地|到达|抵达|到站|下飞?[机车]|下${trains}|[^\\s，。]完[了事活班]?|结束|散会|下[班课]|放学|(?:[忙吃拖排]|[上开补]班?课?会?|考试?|面试|培训|值班|加班|办事?)到)${soon}`) },
]

const fullRide = new RegExp(`^[^，。,；;\\n]{1,8}?的(${vehicles}|车)(?!站)`)

/** What happens at the time that stands there; `next` is where the text tells another one. */
export function eventAt(text: string, { start, end }: { start: number, end: number }, last = 0, next?: number): Event | undefined {
  // 上午补课到一点半 tells when it ends.
  const after = next === undefined ? text.slice(end) : text.slice(end, next).replace(/[到至]$/, '')
  const [nearest] = behind.flatMap(({ event, words }) => {
    const match = after.match(words)
    return match ? [{ event, length: match[0].length }] : []
  }).sort((a, b) => a.length - b.length)
  // 八点回上海的高铁
  const [, vehicle] = (nearest?.event === 'leaves' && after.match(fullRide)) || []
  if (vehicle)
    return /[飞航]/.test(vehicle) ? 'flies' : 'rides'
  const before = text.slice(last, start)
  const bare = /^(?:以后|之后|过后|往后|后)(?=[，。,\s才再我咱]|$)/.test(after) ? 'free' : /^之?前(?:必须|[得要])/.test(after) ? 'leaves' : /^[^，。,]{1,6}[，,](?:之后|然后|接着|剩下)/.test(after) ? 'comes' : undefined
  return nearest?.event ?? inFront.find(({ words }) => words.test(before))?.event ?? bare
}
