import { isAffirmed, weigh } from './signs'
import { deeds, endsInAdvice, endsInVerdict, headsRefusal, isAdvice, isVerdict, opensRefusal } from './words'

/** What becomes of a place that is named and isn't a stop. */
export type Role = 'missed' | 'compared' | 'passed' | 'slept' | 'seen'

/**
 * A way to speak of a place, with an example in which it is 〔marked〕. `before` and `after` look at the breath in which the place stands,
 * `later` at each of those that follow it in the sentence; a saying that has several needs them all, and neither what leads to 〔 the place nor what follows may hold `unless`. Other places are 〔 and 〕 there.
 */
export interface Saying { role: Role, example: string, heads?: RegExp, before?: RegExp, after?: RegExp, later?: RegExp, unless?: RegExp, told?: (told: string) => boolean, isAsked?: boolean }

const beside = '的?(?:旁边?|附近|对面|隔壁|楼下|后面|边上|门口|脚?下)'

/** The plan was changed on the way: what comes next is where they went. */
const turns = '(?:所以|于是|我们?|就|最后|干脆|果断|直接|气得|无奈)*(?:转头|掉头|转战|转去|(?:只好|只能|临时)[改换去就近在]|改(?![天日坐乘打走签])|换[成去了])'

/** Told of a trip, or wished for one. */
export const sayings: Saying[] = [
  { role: 'missed', example: '〔清源山〕爬不动放弃', after: endsInVerdict, told: told => weigh(told) <= 0 },
  { role: 'missed', example: '〔玻璃桥〕排队太长，太阳又大，果断放弃了', later: isVerdict, told: told => weigh(told) <= 0 },
  { role: 'missed', example: '〔天涯海角〕就两块石头不推荐', after: endsInAdvice, unless: deeds },
  { role: 'missed', example: '〔瑶里〕来回四小时，不建议', later: isAdvice, unless: deeds },
  { role: 'missed', example: '下次再去〔龙脊梯田〕', before: opensRefusal },
  { role: 'missed', example: '❌〔春熙路〕就是商场', before: /[❌❎✖✗✘×☒⛔🚫👎🙅][^，]{0,4}$/u },
  { role: 'missed', example: '避雷：四方街、〔拉市海〕', heads: headsRefusal },
  { role: 'missed', example: '本来还要去〔大梅沙〕，台风封了', before: /(?:本来|原本|原定|原计划|原打算|本打算|[本原][想要]|差点)[^，改结最]{0,12}$/ },
  { role: 'missed', example: '原计划第一天故宫第二天〔长城〕，结果大雨', heads: /(?:原计划|原定|本来|原本|原先)[^，。]*$/, later: /^(?:结果|但|可是|没想到|谁知|不料)/ },
  { role: 'missed', example: '〔博物馆〕排队太夸张，转头去了〔孔学堂〕', later: new RegExp(`^${turns}`), unless: /进去[^，]{0,8}出|打[了个]*卡|[逛玩待坐看]了[^，]{0,4}[会分小圈]/ },
  { role: 'missed', example: '〔纳木错〕太赶了换成羊湖', after: /^[^，]{0,8}?(?:换成|改成|改去|换去|改为)/ },
  { role: 'missed', example: '〔三峡博物馆〕闭馆！', after: /^(?:居然|竟然|已经|都)?(?:闭馆|闭园|关门|关闭|停业|(?:周.|今天)?不开门?)$/, later: /^$/ },
  { role: 'missed', example: '想看〔长城〕，我们就去了居庸关', before: /想[看去爬逛][^，]{0,3}$/, later: /^(?:所以|于是)?(?:我们?|咱们?)?就去了.{2}/ },
  { role: 'missed', example: '计划〔崂山〕，大雾封山，临时去了〔啤酒博物馆〕', before: /(?:计划|打算|准备|想去?)[^，]{0,4}$/, later: /取消|泡汤|临时|[改封没]|只好|结果|窝在|躲在/ },
  { role: 'missed', example: '〔博物馆〕周一关门，去了〔王城公园〕', after: /(?:关门|闭馆|不开门?|休息|停业|太[贵远]了?)$/, later: /^(?:我们?|就)*去[了到]?〔$/ },
  { role: 'missed', example: '不下水的话就换〔深圳湾〕', before: /(?:的话|如果|要是|万一|备选|备用|实在不行)[^，选]{0,6}$/, unless: /〔〕[^，]{0,2}[放排挪留改][到在给]/ },
  { role: 'missed', example: '〔八达岭〕人挤人，我们去的〔慕田峪〕', later: /^(?:所以|于是|最后)?(?:我们?|咱们?)[选去爬逛][的了]是?〔$/ },
  { role: 'missed', example: '〔雅丹〕太远', after: /^(?:实在|有点)?太?[远贵]了?$/, later: /^$/ },
  { role: 'missed', example: '〔索道〕不如坐公交过桥', after: /^不如[坐走打骑吃看]/ },
  { role: 'missed', example: '〔雅丹〕那条线太赶，只走到〔玉门关〕', after: /太.{1,2}$/, later: /^(?:我们|所以|就)*只[走去逛到]/ },
  { role: 'missed', example: '〔苏博〕要提前约，没约上的看看〔狮子林〕', later: /^(?:要是|如果)?没[约抢订买][上到]的(?:话|人)?(?:就|可以)?[去看逛]+〔$/ },
  { role: 'missed', example: '他们去〔宋城〕，我一个人去了〔良渚〕', before: /(?:[他她]们?|同[事学屋伴]的?们?|[室队驴]友们?|朋友们?|别人|其他人|其余人|大部队)都?(?:[去爬逛]了?|去[看爬逛])$/, later: /^[而但]?我(?:自己|一个人|独自|[却则没留在溜选偷])/ },
  { role: 'missed', example: '〔博物院〕周一不开，正好赶上', after: /(?:不开门?|闭馆|闭园|休息|关门)$/, later: /^(?:正好|刚好|偏偏|恰好|偏|不巧|好巧不巧)[^，]{0,3}(?:[赶碰撞遇]上|是?周.)/ },
  { role: 'missed', example: '〔迪士尼〕的票退了', after: /^的?(?:门?票[^，]{0,2}(?:退了|转给|转了|送人|送给|作废)|退了)/ },
  { role: 'missed', example: '〔长江索道〕排两小时，我们坐的公交过江', after: /[排贵等]/, later: /^(?:所以|于是|最后|就)*(?:我们?|咱们?)(?:就|改|直接)*[坐走打骑]的/ },

  { role: 'compared', example: '云海不输张家界的〔天门山〕', before: /(?:(?<![对性占])比(?!较)起?|不如|不输|不亚于|堪比|媲美|好过|胜过|强过|吊打|碾压|秒杀)(?:[^，〕]{0,6}的|[^，〕]{0,4})$/ },
  { role: 'missed', example: '慕田峪，不是〔八达岭〕', before: /^〕?\s*(?:[而可]?不是|not)$|代替$/i },
  { role: 'compared', example: '与其去〔三亚〕不如去〔厦门〕', before: /与其[^，]{0,3}$/ },
  { role: 'compared', example: '有点像十年前的〔束河〕', before: /(?:(?<![佛石铜雕塑神图])像是?|仿佛|堪称小?|号称小?|类似|平替)(?:[^，〕]{0,6}的|隔壁|旁边|那个|在)?$/ },
  { role: 'compared', example: '有点〔鼓浪屿〕的感觉', after: /^(?:那种|那边)?(?:的(?:感觉|味道|风格|影子)|的?(?:既视感|翻版|平替))/ },
  { role: 'compared', example: '〔西塘〕都比不了', after: /^(?:那边)?[都也可]?(?:根本|完全)?(?:比不[了上过](?=$|[〔这它的])|没法比|不能比|差远了|似的|的平替|比起来|比差|那种)/ },
  { role: 'compared', example: '跟〔束河〕差不多', before: /[跟和与同]$/, after: /^(?:那边)?(?:差不多|一个?样|没(?:什么|啥)区别|有一拼|的?比)/ },

  { role: 'passed', example: '别在〔解放碑〕吃火锅', before: /(?:别|不要)在$/ },
  { role: 'passed', example: '〔西开教堂〕旁边吃炸糕', after: new RegExp(`^${beside}[^，]{0,3}(?:[吃喝买住停]|酒店|民宿|有家)`) },
  { role: 'passed', example: '登〔钟楼〕旁边的天台', after: new RegExp(`^${beside}的`) },
  { role: 'passed', example: '高铁G1327到洛阳〔龙门〕', heads: /(?:高铁|动车|火车|[GDCKTZ]\d{1,4})[^，]{0,3}到[^，\s]{2,3}$/ },
  { role: 'passed', example: '窗外就是〔西湖〕', before: /(?:窗外|(?:酒店|民宿|房间|阳台)[^，]{0,3}看[到见])[^，]{0,3}$/ },
  { role: 'passed', example: '坐〔千岛湖〕方向的公交', after: /^方向/ },
  { role: 'passed', example: '〔总统府〕站出', after: /^(?:地铁)?站[a-z\d]{0,2}口?[下出]/i },
  { role: 'passed', example: '从〔深圳湾〕过关', after: /^(?:口岸)?(?:过关|过境|出关|转车|换乘|中转)/ },
  { role: 'passed', example: '〔东方明珠〕在对岸看看就行', after: /^(?:就?在?对岸|远远地?[看望]|远看(?!$)|只?能?看个背影|[就只]?在?(?:车上|车里|车窗|船上|飞机上)[^，]{0,2}[看瞄望])/ },
]

/** In a story, what one looks at from another place isn't visited. */
export const storySayings: Saying[] = [
  { role: 'missed', example: '〔水洞沟〕？我的选择是沙湖', isAsked: true, told: told => !isAffirmed(told) },
  { role: 'missed', example: '〔武侯祠〕实在走不动', told: told => weigh(told) <= -2 },
  { role: 'passed', example: '万春亭看〔故宫〕全景', before: /[看拍瞰望]$/, after: /^的?(?:全景|全貌|远景|背影|侧影|剪影)/ },
  { role: 'passed', example: '〔外滩〕看〔东方明珠〕', before: /〕[^，]{0,3}(?:远眺|眺望|俯瞰|遥望|远望|能看到|看得到|看得见|拍|看)$/ },
  { role: 'slept', example: '民宿在〔钟楼〕后面', before: /(?:住|酒店|民宿|宾馆|客栈)(?:[^，走去逛到出]|住到){0,4}$/, unless: /〔〕，?(?:吃[个了点]|逛)/ },
  { role: 'slept', example: '〔翠湖〕宾馆旁的青旅', after: /^(?:国际|大)*(?:酒店|宾馆|饭店|客栈)(?:旁|附近|对面|后面|楼下)/ },
  { role: 'seen', example: '上次傻乎乎在〔中山路〕转了三天', heads: /(?:上次|上回|小时候)(?!没)(?:(?!这[次回趟]|现在)[^。])*$/ },
  { role: 'slept', example: '酒店（〔春熙路〕附近）', heads: /(?:住宿?|酒店|民宿|宾馆|客栈|青旅)[^，]{0,2}[（:：]\s*$/ },
  { role: 'slept', example: '地铁到〔春熙路〕，入住', before: /到$/, after: /^$/, later: /^(?:办理?)?入住|^放(?:下|了)?行李/ },
  { role: 'passed', example: '〔鼓楼〕旁边，280一晚', after: new RegExp(`^${beside}$`), later: /[一每]晚|酒店|民宿/ },
  { role: 'passed', example: '喝〔龙井〕', before: /[喝泡杯碗壶]$/ },
]

const times = '(?:好几|[两三四五六七八九十N])[次回遍趟]'
const been = `(?<!没[^，]{0,2})[去玩看逛爬到来刷走]过|打过卡|打卡过|腻了?|[去玩逛看来](?:[了过]${times}|${times}了)`
/** Whoever has been there wants something new; in a trip that is told, the same words speak of a visit. */
export const wishSayings: Saying[] = [
  { role: 'seen', example: '〔兵马俑〕看过了', after: new RegExp(`^[^，]{0,6}?(?:${been})`), unless: /〔〕[^。]{0,12}我[^，]{0,2}没[去到看玩]/ },
  { role: 'seen', example: '去年刚逛完〔故宫〕', before: /(?:刚刚?|去年|前年|上次|上回|上周|上个?月)[^，]{0,6}[去玩看逛爬][完了过]$/ },
  { role: 'seen', example: '昨天刚从〔青岛〕回来', before: /从$/, after: /^[^，]{0,3}回来/ },
  { role: 'missed', example: '爷爷爬不了〔长城〕', before: /[爬走上去]不[了动]$/ },
  { role: 'missed', example: '〔摩天轮〕排队太久这次不坐', after: /^[^，〔]{0,8}?(?:不想?|别)[坐玩看走踩碰](?:了|$)/ },
  { role: 'missed', example: '别说〔故宫〕了，给我点新鲜的', before: /(?:别|不用|甭)再?(?:[跟给]我)?(?:[说提讲]|推荐)$/, unless: /连/ },
  { role: 'missed', example: '〔宽窄巷子〕❌', after: /^❌/ },
  { role: 'missed', example: 'avoid：〔博物馆〕', heads: /(?:avoid|避开|不含|排除|不要)[：:]?[^。；;，]{0,6}$/i },
  { role: 'missed', example: '她死活不走〔玻璃桥〕', before: /(?<![要还])(?:不想?|别)[看坐玩走踩碰]$/ },
  { role: 'seen', example: '每年都去〔三亚〕', before: /(?:每年|年年|总是|老是)都?去$/ },
  { role: 'missed', example: '谁说一定要爬〔长城〕', heads: /谁说(?=[^，。]*[要得须])[^，。]+$/ },
  { role: 'passed', example: '晚上八点半的火车去〔北京〕', before: /[点半分\d午晚早上]的?(?:火车|高铁|动车|飞机|航班|车)[去到飞往]$/ },
  { role: 'passed', example: '大理去过了，找个别的〔古城〕', before: /(?:别的?|其[他它]的?|换个|[找去挑]个)$/ },
  { role: 'seen', example: '上次去青岛只看了〔栈桥〕', heads: /(?:上次|上回|之前|以前)[^，]*[看去逛玩到]了$/ },
  { role: 'compared', example: '〔三亚〕太贵了，有没有平替', after: /太[贵远高热冷挤]/, later: /平替|替代|类似|换个|还能去|还有哪/ },
  { role: 'missed', example: '〔新疆〕太远，那西北还能去哪', after: /^(?:真的|实在|有点)?太(?:[贵远高热冷挤吵闹俗假坑]|商业化?|无聊|网红)了?$/, unless: /但|还是|也[要想]/ },
  { role: 'compared', example: '〔乌镇〕去不了就去个差不多的', after: /^(?:去不[了成]|太[贵远挤])[^，]{0,3}[去换找]个/ },
  { role: 'missed', example: '订不到〔三亚〕的酒店了，换〔海口〕吧', later: /^(?:那?就|还是|干脆|只[好能]|不如)*[换改][成去到]?〔$/, unless: /〔〕[^，]{0,5}[天日晚]/ },
  { role: 'seen', example: '去过的：〔北京〕', heads: /(?<!没)去过的?(?:地方|城市)?(?:有|是)?[:：][^。]*$/ },
  { role: 'seen', example: '去过〔鼓浪屿〕', before: new RegExp(`(?:除了|除开|${been})[^，]{0,3}$`) },
]
