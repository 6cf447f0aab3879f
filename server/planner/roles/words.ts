/** One of the words, the longest first. */
export const any = (words: string) => `(?:${words.trim().split(/\s+/).sort((a, b) => b.length - a.length).join('|')})`

/** What one does at a place. */
export const go = any('下车 停车 过去 排(?!队) 去 去看 进 进去 挤 爬 逛 上 上去 登 登顶 游 来 停 停留 参观 打卡 跑 安排 考虑')
/** What one does to get in. */
const get = any('抢 约 预约 预定 预订 订 买 排 赶 轮 等')
const ticket = '(?:门?票|名额|号|位置?|车|船)?'

/** How a breath ends in which nobody goes: 〔龙亭〕太晚了没去. A negated verb with an object of its own speaks of that one instead: 没坐小火车. */
export const verdicts: { example: string, words: string }[] = [
  { example: '没能去成', words: `没(?:有|能|敢|想|舍得|打算|准备|顾上|来得及|再|专门|特意|往|怎么)*${go}(?:成|进去|上去|去|上|进|到)?` },
  { example: '没时间逛', words: `没(?:有|什么|多少)?${any('时间 空 力气 体力 精力 机会 心情 兴趣 票 船 名额 钱 预算')}(?:再|去|排|${go})*` },
  { example: '没抢到票', words: `(?:没(?:有|能)?${get}(?:到|上|着|成)|没(?:有|提前)*(?:预约|买票)|${get}不(?:到|上|着|了|及))${ticket}` },
  { example: '没坐成', words: '没(?:有|能)?[坐看玩吃]成|没选|想都没想|就没[放排加]' },
  { example: '就别专门去', words: `(?:[别甭不]|懒得|没必要|不值得|不建议|不推荐)(?:${any('用 想 要 必 敢 打算 准备 值得 建议 推荐 专门 特意 特地 单独 跑 多')})*${go}(?:看)?` },
  { example: '进不去', words: `(?:${go}|来|走)不(?:了|成|去|及|进去)` },
  { example: '没来得及', words: '没(?:来得及|赶上|顾上|舍得|缘分|提前约|约)(?:开放时间|开门|时间)?|来不及|无缘|错过' },
  { example: '到门口才知道周一不开', words: '(?:[到去][^，]{0,4})?(?:才知道|才发现|发现|的时候|去晚了?|到了?)[^，]{0,6}(?:不开|没开|关门|闭馆|没带身份证|要预约|约满|没票|下班)|白跑(?:一趟)?|扑了?个?空|吃了?闭门羹' },
  { example: '今天闭馆', words: '(?:今[天日]|当天|那天)(?:闭馆|闭园|不开门?|关门|休馆)|锁[着了]门|大?门(?:紧锁|紧闭|锁着|关着)|铁将军把门' },
  { example: 'closed because of snow', words: `${any('skip skipped closed cancelled canceled')}(?: [a-z ]+)?` },
  { example: '改明天', words: '[改挪]到?(?:明天|后天|次日|第[一二三四五六七]天|周[一二三四五六日])' },
  { example: '春天再来', words: '(?:等|留[到给])?(?:[春夏秋冬]天|.花季|暑假|寒假)再[来去]|留[到给](?:[春夏秋冬]天|.花季|暑假|寒假)' },
  { example: '留着冬天和他去', words: '留[着到给][^，]{1,10}再?[去来看]' },
  { example: '留个遗憾', words: '留[下个点了]*(?:遗憾|念想)(?:下次[来去]?)?|有缘再[见来去]' },
  { example: '时间不够', words: '(?:时间|体力|精力)(?:上)?(?:不够|不允许|来不及)|不够时间' },
  { example: '放弃', words: any('没必要 放弃 跳过 略过 取消 单独写 另说 另写 作罢 算了 省了 免了 pass 砍掉 砍了 删掉 删了 划掉 划了 泡汤 没戏 没下来 拉倒 劝退 绕开 绕道 避开 躲开 (?<!攻)略 退了 退票 不考虑 不安排 不必 不用 不要 不用了 除外 不算 罢了 绕了 绕着走 绕开走 舍了 舍弃 割爱 绕过 绕过去 劝住 被劝退 先不管 先不排 先放着 没在计划里') },
  { example: '留到下次', words: `(?:留[到给着待]?|放到?|等|只能|只好)*${any('下次 下回 下趟 改天 改日 以后 回头 有机会 有空 明年')}(?:有机会|有空)?(?:再|一定)*(?:${go}|说|补|约|看|玩|吧)*` },
  { example: '等娃大点再去', words: '等.{1,8}再[去来说]' },
  { example: '算了你爬不动', words: '再说|算了[你我娃].{1,6}' },
  { example: '因大风停了', words: `${any('关门 (?<![灯雨雪风])关 关闭 闭馆 闭园 停运 停业 停航 停开 (?<![灯雨雪风])封 封闭 封路 封山 打烊')}了|(?:因|正好|刚好|恰好|赶上|碰上|遇上|在|临时|突然|居然|暂时|暂)[^，]{0,6}${any('关门 关闭 关了 闭馆 闭园 停运 停了 停业 停航 停开 封了 封闭 封路 封山 维修 装修 修缮 施工 检修')}|停[运航业]|维修中|装修中|在修|没开(?:门|放)?|(?:暂?停|不对?外?)开放|施工中?` },
  { example: '票卖完了', words: '票?(?:早就?|已经|都|全)*(?:[卖抢约]?[完光空满没]|售罄)了?(?<=[卖抢约票]\\S{0,2}|售罄了?)' },
  { example: '等位两小时走了', words: '(?:排队|等位|排号)[^，]{0,8}(?:走了|撤了|没等|不等了|溜了)' },
]

/** Who advises against a place keeps others from it; he may have been there himself. */
export const advice = any('不推荐 不建议 不值得 不值 慎去 快跑 智商税 避雷 拔草 纯坑 不去不后悔 不去也罢 不去也不遗憾 不去也行 不去也不可惜 可去可不去 别来 别去了')
/** What only somebody tells who was there: 排了4个小时，不值. */
export const deeds = /[排拍坐看走逛玩吃爬买喝住待呆听租骑花挤拜转泡晒等][了过完到](?![就再才吗])|[分钟时]就?[走逛看]完|(?:然后|接着|后来|又)去了?〔/

/** Particles at the end of a breath. */
const softly = '[了的啦吧呢哈呀嘛哦噢呗咯～~.…]*(?:遗憾|可惜)?(?:就?直接[^，]{0,6}|就(?:回|走|撤|睡)[^，]{0,3})?'

/** Why nobody went, in the breath of the verdict: 累了都没爬. */
const reasons = '(?:[^，]{0,4}(?:受不了|不行|不舒服|撑不住|不允许|不争气|不答应|宰客|很?坑)|(?:实在|有点)?(?:太|好)[\\u4E00-\\u9FA5]{1,2}了?|[累晚困饿]了|累[到得成][^，]{1,3}|[下遇]大?[雨雪]了?|[起有]?大?[雾风]|[风雨雪雾]太?大|天气不好|[腿脚][疼痛软酸断]了?|天[黑晚]了?|走不动了?|人太?多|排队[^，]{0,4})'

/** Whoever speaks goes on from the reason to the verdict: 所以我们就放弃了. */
const leads = `(?:(?:纠结|犹豫|考虑|商量|想)了?(?:一?[下番想]|半天|很?久)|${any('可是 但是 不过 但 所以 就 只好 只能 只得 干脆 果断 直接 最后 最终 结果 于是 我们 我 咱们 咱 娃 孩子 爸妈 老人 大家 实在 那 路过 也 都 这次 果然 还是 因此 索性 只 临时 先 又 这回 本次 暂时 今天 当天 可惜 遗憾 千万 真 真的 建议 完全 根本 大可 其实 已经 早就 被迫 忍痛 无奈 真心 劝你')})`
const anyVerdict = `(?:${verdicts.map(({ words }) => words).join('|')})`
/** At the end of what is said of a place. */
export const endsInVerdict = new RegExp(`^.{0,16}?${anyVerdict}${softly}$`, 'i')
/** A later breath that is nothing else. */
export const isVerdict = new RegExp(`^${leads}*(?:${reasons}${leads}*)?${anyVerdict}${softly}$`, 'i')
export const endsInAdvice = new RegExp(`^.{0,16}?${advice}${softly}$`, 'i')
export const isAdvice = new RegExp(`^${leads}*(?:${reasons}${leads}*)?${advice}${softly}$`, 'i')

/** They head a list, too: 不用去：极地馆、伏尔加庄园. */
export const headsRefusal = new RegExp(`(?:${anyVerdict}|${advice}|不(?:友好|适合|喜欢|好玩)|(?<![不没无])(?:坑|雷区?|踩雷|黑榜?)|没时间去|备选|备用|机动|plan ?b)(?:的|地方|景点|项目|名单|清单|榜|区|这些|以下|有|是)*[:：](?![\\d(（])`, 'i')

/** The same words before a place: 没能去成〔恒山〕, 下次再去〔龙脊梯田〕. */
const some = '[^就去改换转]{0,4}'
export const opensRefusal = new RegExp([
  `没(?:有|能|敢|想|舍得|打算|准备|时间|空|力气|机会|顾上|来得及|再)*(?:${go}|${get})(?:成|到|上|进|着)?(?!过|[上到]?的(?:话|人)?(?:就|可以)?[去看逛])${some}$`,
  `(?<![不得])(?:[别甭不]|懒得|没必要|不值得)(?:${any('用 想 要 必 会 敢 打算 准备 值得 建议 推荐 再 专门 特意 特地 单独 跑 给我 给我们')})*(?:${go}|塞|排|加|推荐)${some}$`,
  `(?<![别不没])(?:跳过|略过|放弃|取消|错过|避开|绕开|删掉|删了|砍掉|去掉|划掉|不推荐|不建议|不考虑|不安排|不值得|不包括|不含|不要|避雷|踩雷|劝退|拔草|除开)了?[^，]{0,3}$`,
  `(?:下次|下回|改天|(?<=^|[我们咱就等能好是])以后|有机会|有空|回头再|明年)(?:有机会|有空|想|要|一定|再|还)*(?:${go})?${some}$`,
].join('|'), 'i')
