import { any } from '../roles/words'

/** What happens at a time that the text tells. */
export type Event = 'comes' | 'free' | 'leaves' | 'flies' | 'rides'

const comes = any('进门 让进 到 抵 抵达 到达 进站 落地 着陆 降落 下飞机 下高铁 下火车 下动车 下车 下船 下机 过关 过得了关 过境 出站 出机场 出关 入住 签到 见 见面 汇合 会合 碰头 忙完 考完 开完 办完 上完 弄完 打完 交完 讲完 比完 看完 吃完 完事 结束 散 散会 散场 下班 下课 放学 收工 解放 开始 过去')
const free = any('有空 有时间 没事 空出来 自由 归我 归自己 是我的 属于我 出门 出得了门 出去 出发 起床 起得来 安排')
const leaves = any('赶去 赶往 走 回 返 离开 离店 离港 退房 交房 还车 登机 上车 上火车 上高铁 上飞机 上船 发车 开车 往回 赶车 赶飞机 赶火车 赶高铁 送机场 送机 到机场 去机场 去车站 到车站 到火车站 到高铁站 到家 接孩子 接娃 集合')
const flight = '(?:飞机|航班|起飞|飞(?![机到])|登机)'
const ride = '(?:高铁|火车|动车|末班车|大巴|班车|车|船票?|上火车|上高铁|上车|发车)'
const notComing = '(?!到|站接|落地|进站)'

/** Said right behind the time. Of two that fit, the nearer one holds. */
const behind: { event: Event, example: string, words: RegExp }[] = [
  { event: 'comes', example: '八点到长沙 / 中午考完', words: new RegExp(`^(?![^，。]{0,4}[玩逛待嗨呆得要]到|[以之]?前[^，。]{0,3}到(?:机场|\\S{0,2}站|家))[^，。,；;\\n]{0,5}?${comes}`) },
  { event: 'flies', example: '九点的飞机', words: new RegExp(`^[^，。,；;\\n]{0,4}?${flight}${notComing}`) },
  { event: 'rides', example: '五点的高铁回', words: new RegExp(`^[^，。,；;\\n]{0,4}?${ride}${notComing}`) },
  { event: 'leaves', example: '三点走 / 五点前送机场', words: new RegExp(`^(?:之?前(?:必须|[得要])|[得要]到|之?前[^，。,；;\\n]{0,6}?(?:到(?!不了)|结束|${leaves})|[^，。,；;\\n]{0,6}?${leaves})`) },
  { event: 'free', example: '十点前出不了门 / 十二点以前我不是人，别给我排东西', words: /^[以之]?前[^。\d]{0,8}?(?:出不了门|不出门|[起醒]不来|[叫喊]不[醒动]|不起床?|不见人|不是人|不营业|[别勿谁](?:[给来]我)?(?:[叫喊吵找]|安?排(?!太满|满|队)))/ },
  { event: 'free', example: '两点以后才有空', words: new RegExp(`^[^，。,；;\\n]{0,5}?${free}`) },
]

/** Said right before it: 忙到中午, 返程：11:00. */
const before: typeof behind = [
  { event: 'flies', example: '起飞11:00', words: /(?:起飞|航班|飞机|登机)(?:时间)?(?:大[概约])?[是在:：\s]*$/ },
  { event: 'rides', example: '末班高铁22:10', words: /(?:末班车?|最后一班|返程|回程)(?:高铁|火车|动车|车)?(?:时间)?(?:大[概约])?[是在:：\s]*$/ },
  { event: 'comes', example: '忙到中午 / 落地19:40', words: /(?:落地|到达|抵达|到站|下飞?[机车]|下(?:火车|高铁)|(?:[忙吃拖排]|[上开补]班?课?会?|考试?|面试|培训|值班|加班|办事?)到)(?:时间)?(?:大[概约]|[都要得就]|已经)?[是在:：\s]*$/ },
]

/** What happens at the time that stands there; `next` is where the text tells another one. */
export function eventAt(text: string, { start, end }: { start: number, end: number }, next?: number): Event | undefined {
  // 上午补课到一点半 tells when it ends.
  const after = next === undefined ? text.slice(end) : text.slice(end, next).replace(/[到至]$/, '')
  const [nearest] = behind.flatMap(({ event, words }) => {
    const match = after.match(words)
    return match ? [{ event, length: match[0].length }] : []
  }).sort((a, b) => a.length - b.length)
  return nearest?.event ?? before.find(({ words }) => words.test(text.slice(0, start)))?.event ?? (/^(?:以后|之后|过后|往后|后)(?=[，。,\s]|$)/.test(after) ? 'free' : undefined)
}
