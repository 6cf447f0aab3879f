import { wants } from '../../services/gazetteer/tables'

const aimed = /(?:目的地[:：]\s*|(?<!不)想去|打算去|准备去|计划去|要去|(?<!出)去(?!年)|到)([\u4E00-\u9FA5A-Z]+?)(?=[玩旅住待呆看逛走吃喝拍游过度的坐转躺吹晒散发爬骑买赏避滑泡听]|[\d一二两三四五六七八九十几半][天日晚个]|[^\u4E00-\u9FA5A-Z]|$)/gi
const bare = /^\s*([\u4E00-\u9FA5A-Z]{2,8}?)(?:旅游|旅行|自由行|攻略|[\d一二两三四五六七八九十][天日晚])/i
/** No name has such words in it. */
const isPhrase = /[哪个旅玩想带和没不我你他们的了有能要完剩]|^[去看滑泡吃拍逛找爬骑坐住远近太更最]|[待呆住]$|[今明]后|人[多少挤]|什么|景区|景点|地方|时候|预算|出发/
/** Kinds of places, and of trips. */
const kinds = /[海山湖岛寺景郊江河雪冰边]|[春夏秋冬][天季]去?|沙滩|古镇|老街|古城|水乡|乐园|草原|沙漠|森林|公园|博物馆|周边|附近|隔壁|旁边|拜拜|外地|国内|南方|北方|远方|城市|小城|农村|乡下|户外|露营|一下|走走|散心|度假|放松|时间|周[末一二三四五六日天]|星期.|初[一二三四五六七八九十]|假期|国庆|五一|春节|暑假|寒假|全国|不限|最后|自然|本地|当地|人少|毕业|蜜月|亲子|团建|情侣|夫妻|家庭|全家|闺蜜|朋友|同学|姐妹|一人|独自|穷游|自驾|元旦|清明|端午|中秋|小?长假|年假|生日|纪念日/g
const longed = new RegExp(wants.flatMap(({ words }) => words.split(' ')).join('|'), 'g')

/** Somebody who names a place wants that one: no other may be proposed in its stead. */
export function readUnknownAim(text: string): string | undefined {
  const words = [...text.matchAll(aimed)].map(match => match[1]!)
  const first = text.match(bare)?.[1]
  return [...words, ...first ? [first] : []].find(word => !isPhrase.test(word) && word.replace(longed, '').replace(kinds, '').length > 1)
}
