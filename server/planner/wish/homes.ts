import { any } from '../words'

/** Whoever says so doesn't want to stay where he is. */
export const elsewhere = new RegExp(`${any('旁边 附近 周边 隔壁 周围 就近 近点 近一点 远一点 不远 不太远 别太远 没去过 平替 类似的 找个 挑个 选个 换个 海边 湖边 山边 看海 雪山 古镇 沙漠 草原 温泉')}|(?<![不别])出[城省](?!的)|(?<!不)想?[逃躲]|(?<![能才可])出去|(?:高铁|开车|自驾|车程)[^，。]{0,6}小时|小时[^，。]{0,3}(?:内|能到)|(?:别|其他)的?[^，。]{0,4}(?:城市|地方)|(?:开车|自驾|坐车)去(?!机场|车站)|去一?个[^，。]{0,8}地方`)

/** 爸妈来看我，带他们在市里逛. */
export const hosts = /[不别]出[城市省]|省内|本地|市里|市内|家门口|来[看找]我/

/** Whoever says so sets out from home, and goes elsewhere. */
export const leavesHome = /出发|过去|动身|启程|自驾|开车|往返|从|飞/
