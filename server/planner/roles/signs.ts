/** What speaks for a visit, above 0, or against one, wherever it stands in what is said of a place. The examples show what follows the name; other places are 〔 there. */
export const signs: { example: string, weight: number, words: RegExp }[] = [
  { example: '没敢上', weight: -3, words: /(?:[没未甭]|(?<!坐[^，]{0,3})不(?!用)|懒得)(?!开车|坐|错)[^，〔只到]{0,4}(?:[去进上爬登碰逛]|进去|上去|上岛|排上|排进去|安排|顾上|折腾)(?=[了成的啊呢]*(?:$|，))/ },
  { example: '没顾得上', weight: -3, words: /没[^，]{0,3}(?:顾得上|排到|赶上)$/ },
  { example: '放弃登顶', weight: -3, words: /❌$|放弃|作罢|也罢|想想(?:就好|而已|就行|就够)|没(?:跟|理|搭理)[他她它们去着]*(?=$|，|）)|罢了|算[了啦]|泡汤|[跳划略]了(?=$|，)|略过|忍住|退了?票|折返|扭头|掉头|打道回府|白跑|扑空|劝退|劝我们|被?拦[下在]|想都别想|谁爱|谁.?[爬去排]|可以?省|不肯|懒$|没看头|更别[提说]|更不用说|没必要|别浪费|不值当|不感兴趣|没兴趣|[告请]辞|怂了|拉倒|缓缓|打扰了|割[掉爱]|(?<=^|，)撤了(?=$|，)|(?:先|果断|坚决)不/ },
  { example: '留到下一次', weight: -3, words: /下一?[次回趟]|(?:next|another).?time|some.?day|改天|明年|以后再|留(?:[给到]|着(?!体力|力气))|等[^，]{1,8}再|改期|起不来|[后时天]再[去来带看]|了再来(?=$|，)|几年前|小时候|去过了/ },
  { example: '在维护', weight: -3, words: /维护|检修|装修|维修|封[路山闭了]|停[运航业]|(?<!周[一二三四五六日天])闭馆|锁门|关门了|[路桥]断了|台风[^，]{0,8}关|[票约]满|系统崩|没抢着|没得?票|[票车船]早?就?没了|末班[^，]{0,2}刚走|不接单|不让进|限流|[船车门]不开|围起来|约不上|晚了一步|停止入场，/ },
  { example: '实在走不动', weight: -2, words: /[走爬]不动(?!就?[谁坐打])|不敢[爬上去]|恐高|[腿脚膝]盖?[^，]{0,2}(?:伤|不行|没好)|没力气|赶不上|时间不允许|预算超|水太?[深脏]/ },
  { example: '据说只剩一个土墩', weight: -2, words: /据说|听说|(?:司机|导游|朋友|网上|老板)都?[说看]|预报|不忍心/ },
  { example: '来回五百公里', weight: -1, words: /太远|不顺路|在另一头|来回|不在市区|大同小异|差不多|太大|大雾|下雨|太贵|排队|堵车|门票\d/ },
  { example: '远远看一眼得了', weight: -3, words: /远[远处][^，]{0,2}看|(?<!^)远看|对岸看|[车船]上[^，]{0,2}[看指]|在[^，]{0,3}等他们/ },

  { example: '最后捡漏进去了', weight: 3, words: /最后[^，]{0,4}进去?了|还是[^，]{0,3}[进去上]了|我们?上去了|也能?进|进去[^，]{0,8}出来|[到爬]了?\d{3}|来都来了/ },
  { example: '坐索道上去的', weight: 3, words: /[坐走爬骑][^，]{0,4}[去过来上下]的(?=$|，)|我们?[^，]{1,4}去的(?=$|，)|坐(?:缆车|索道|电梯|电瓶车)/ },
  { example: '拍了照', weight: 2, words: /(?<![没不谁绕避躲])[看拍吃走逛玩坐听喝买烧等待转骑泡晒开][^，没不]{0,2}(?:[了着](?!就|[三四五六]圈)|[到完])(?!了?就)|半天|半小时/ },
  { example: '225×4', weight: 2, words: /^\s*[¥￥]?\d+\s*[×x*]\s*\d/i },
  { example: '刻了个同心锁', weight: 2, words: /(?<![堵绕排等超晚少涨没])了[个一两三四五半几好\d]/ },
  { example: '园子还是美', weight: 2, words: /还是[美值震]|好[看吃玩]|震撼|精致|值得|很?舒服|[真很]美|最美|惊艳|还行|照样/ },
  { example: '要是不冷就去', weight: 2, words: /(?:要是|如果|万一)[^，]{1,6}就/ },
]

/** 水洞沟？我的选择是沙湖: who asks has not decided, unless the answer is yes. */
export const isAffirmed = (told: string) => /^[^，]{0,3}，?(?:[必要去有冲值]|当然|(?:其实|也)?可以|安排)/.test(told) || weigh(told) > 0

/** The plan was changed: what comes next is where they went. */
const turn = /(?:改[道签去]?到?|换[成到去]|转[头去]|扭头|(?<![上下]午|晚上)回城看?|直接[到去]|带我们去了?|不如去?|我们在)〔$/

/** How likely somebody was there, by what he says after the name. What leads to the next place says nothing of this one. */
export function weigh(told: string): number {
  const own = told.replace(/(?:^|，)[^，]*〔$/, '')
  return signs.reduce((sum, { weight, words }) => sum + (words.test(own) ? weight : 0), turn.test(told) ? -2 : 0)
}
