/** One of the words, the longest first. */
export const any = (words: string) => `(?:${words.trim().split(/\s+/).sort((a, b) => b.length - a.length).join('|')})`

/** Whoever says so takes back what he said before. */
export const takesBack = `(?:(?:[哦噢啊呃额诶哎嗯]+不是(?=[，,]?〔)|[哦噢啊呃额诶哎]*(?:不对(?!称)|不{2,})|[说打写记搞看弄](?:错|岔|混)了?|[写搞弄说]反了?|反过来|[哦噢啊]不(?=[，,是])|(?<=[，,、…\\s])不是(?=[，,、…])|(?<=[，,。.…！!～~—\\s])(?:等等|等一?下|慢着|(?<!太[^，]{1,3}了?[，,])算了)(?!$)|[啊呀]?呸|(?<=[…，。吧])(?:好像|应该)是(?=〔)|no wait|sorry))`

/** Animals that come along: no 单身狗, no 热狗, no 熊猫 and no 狗不理. */
export const pets = '(?:(?<!单身|[成热怕])狗狗?(?![粮血毛]|不理)|(?<!熊)猫咪?(?!头鹰)|宠物|毛孩子|金毛|柯基|泰迪|柴犬|边牧|哈士奇)'

/** What leaves at an hour, with a ticket. */
export const flights = '(?:飞机|航班)'
export const trains = '(?:高铁|动车|火车|城际|卧铺|列车|大巴|班车|轮渡)'
export const vehicles = `(?:${trains}|${flights})`

/** From Monday; 日 is said as 天, too. */
export const weekdays = '一二三四五六日'
/** 周六, 星期天 */
export const weekday = `(?:周|星期|礼拜)[${weekdays}天]`
/** Which day of the week it is, from 0 for Monday. */
export const readWeekday = (word: string) => weekdays.indexOf(word.at(-1)!.replace('天', '日'))
/** Days as they are called from today: 今天, 明早. */
export const nearDay = '(?:[今明]|大?后)[天早晚]'
/** 上午 and 晚, as they stand beside a day or an hour. */
export const partOfDay = '(?:[早晚]上?|[上中下]午|傍晚|凌晨|夜里|半夜|一早)'

/** 不想去, 别安排: how people begin to refuse something. */
export const not = '(?:不[想要用能必]?|别|勿|甭)'
