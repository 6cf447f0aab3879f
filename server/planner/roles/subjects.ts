import { any } from './words'

/** 大滑梯排三小时放弃: something at the place was given up, not the place. */
const parts = '(?:[大小]?(?:滑梯|索道|火车)|缆车|雪圈|观光车|游船|演出|表演|项目|讲解|过山车|烟花|花车|餐厅)'
export const isPart = (said: string) => new RegExp(`^[^，没不]{0,3}${parts}`).test(said)

/** 科技馆周一不开, of which no table knows. */
const stranger = /^[而但]?(?!公园|博物馆|景区|寺庙|古镇|酒店|里面)[\u4E00-\u9FA5]{1,4}[馆寺庙塔园楼岛洞宫谷桥峡村镇街巷湖店](?=[没不太周关闭排爬远也要都]|人[太多])/
/** 角楼咖啡排队放弃 */
const judged = /^[\u4E00-\u9FA5]{2,6}?(?:[没太不别]|排队|单程|放弃)/
/** Who, when and why: breaths that begin so go on with the same place. */
const circumstances = new RegExp(`^(?:[我你他她谁娃狗咱船那太没不别就才也还都又再算跳略留改换退但而却只到等去走爬排看听早晚膝腿脚停关]|${any('可是 不过 大家 孩子 老人 老婆 老公 老爸 老妈 老板 爸妈 司机 师傅 导游 朋友 有人 时间 体力 预算 天气 天黑 门票 票 班车 末班 高铁 路上 人多 人太 周[一二三四五六日末] 最后 结果 想都 放弃 取消 所以 干脆 果断 索性 忍痛 被迫 无奈 直接 考虑 纠结 想想 犹豫 实在 因为 可惜 感觉 其实 真 幸好 好在 反正 上午 下午 中午 今天 当天 这次 本来 应该 可能 建议 千万 里面 外面 门口')})`)

/** From such a breath on it is something else that is spoken of. */
export const isAnother = (breath: string) => new RegExp(`^[而但]?${parts}`).test(breath) || stranger.test(breath) || (judged.test(breath) && !circumstances.test(breath))
