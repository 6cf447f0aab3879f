/*
 * Runs short notes through readNote and compares the places left on each day, written as one
 * string with 、 between places and | between days. The tables go from changes told below a plan to
 * those inside it, then to choices, talk and ticks, and a last test looks at the words themselves.
 * Places come back under the names of their sights, so 锦里 is expected as 锦里古街.
 */
import { expect, it } from 'vitest'
import { readNote } from '../reader'

/** The places of each day. */
const told = (text: string) => readNote(text).days.map(day => day.flatMap(entry => entry.kind === 'place' ? [entry.sight.name] : []).join('、')).join(' | ')

const chengdu = '成都\nD1 宽窄巷子、锦里\nD2 都江堰\n'

// 写反了 with a day behind it swaps nothing: 都江堰 moves to D1 and D2 stays as an empty day, hence the
// | at the end. The last row must change nothing.
it.each([
  ['更正：锦里改成文殊院', '宽窄巷子、文殊院 | 都江堰景区'],
  ['都江堰不去了，换青城山', '宽窄巷子、锦里古街 | 青城山前山'],
  ['锦里周一才开，取消', '宽窄巷子 | 都江堰景区'],
  ['D1和D2对调', '都江堰景区 | 宽窄巷子、锦里古街'],
  ['锦里和都江堰互换', '宽窄巷子、都江堰景区 | 锦里古街'],
  ['锦里挪到D2', '宽窄巷子 | 都江堰景区、锦里古街'],
  ['D2改为青城山', '宽窄巷子、锦里古街 | 青城山前山'],
  ['写反了，D1都江堰', '宽窄巷子、锦里古街、都江堰景区 | '],
  ['总结：锦里不推荐，改天再来吃火锅', '宽窄巷子、锦里古街 | 都江堰景区'],
])('a plan is changed below: %s', (change, days) => expect(told(chengdu + change)).toBe(days))

// v2 tells only one swap, so 拙政园 has to survive from v1, while 新版 replaces the whole of 旧版.
it.each([
  ['青岛\nD1 栈桥 ~~八大关~~ 小麦岛', '栈桥、小麦岛公园'],
  ['武汉\n周六：黄鹤楼→取消→东湖\n周日：昙华林', '东湖听涛景区 | 昙华林'],
  ['武汉周末\n周六黄鹤楼，不对，东湖\n周日昙华林', '东湖听涛景区 | 昙华林'],
  ['苏州一日\n旧版：拙政园、虎丘\n新版：留园、平江路', '留园、平江路'],
  ['苏州\nv1：拙政园、虎丘\nv2：虎丘换成平江路', '拙政园、平江路'],
])('or where it is told: %s', (text, days) => expect(told(text)).toBe(days))

it.each([
  ['福州一天。A晴天：鼓山；B下雨：三坊七巷。结果走的A', '鼓山涌泉寺'],
  ['福州，天晴去鼓山，下雨去三坊七巷。早上一看，下雨', '三坊七巷'],
  ['南京，老公想去中山陵，我想去老门东，听我的', '老门东'],
  ['南京，他要去总统府，我要去老门东，最后哪儿也没去，在夫子庙坐着', '夫子庙秦淮河风光带'],
  ['银川，沙湖还是水洞沟？投票3:1，水洞沟赢', '水洞沟'],
  ['福州，鼓山、三坊七巷二选一，选后者', '三坊七巷'],
  ['南京，他想去总统府，我想去老门东，那就都去', '南京总统府、老门东'],
])('one of several is taken: %s', (text, days) => expect(told(text)).toBe(days))

// The turns alternate, A first, so a reply comes from the other speaker.
it.each([
  ['周六宽窄巷子？|人太多了吧，去文殊院|好|周日都江堰', '文殊院 | 都江堰景区'],
  ['周六宽窄巷子怎么样|可以啊|周日青城山？|爬不动|行吧那都江堰', '宽窄巷子 | 都江堰景区'],
  ['锦里停不停？|不停了|那武侯祠|贵就贵点，好', '武侯祠博物馆'],
  ['第一天锦里|同意|第二天青城山|反对，膝盖疼|改都江堰', '锦里古街 | 都江堰景区'],
  ['锦里咋样？|人挤人但是值|文殊院呢|晚上去，有灯', '锦里古街、文殊院'],
])('one proposes, the other one answers: %s', (talk, days) => expect(told(`成都\n${talk.split('|').map((said, i) => `${'AB'[i % 2]}：${said}`).join('\n')}`)).toBe(days))

// Boxes that are all empty refuse nothing.
it.each([
  ['☑宽窄巷子|☐武侯祠|☑锦里', '宽窄巷子、锦里古街'],
  ['宽窄巷子 ✔|武侯祠 ✘|锦里 ✔', '宽窄巷子、锦里古街'],
  ['+ 宽窄巷子|- 武侯祠|+ 锦里', '宽窄巷子、锦里古街'],
  ['宽窄巷子 5票 ✔|武侯祠 1票|锦里 4票 ✔', '宽窄巷子、锦里古街'],
  ['宽窄巷子7票通过|武侯祠2票没过', '宽窄巷子'],
  ['⬜宽窄巷子|⬜锦里', '宽窄巷子、锦里古街'],
  ['宽窄巷子✅ 预约|武侯祠 带伞', '宽窄巷子、武侯祠博物馆'],
])('signs tell yes or no: %s', (list, days) => expect(told(`成都\n${list.replaceAll('|', '\n')}`)).toBe(days))

it('keeps every word, and none of its own signs', () => {
  const { days } = readNote('成都\n周六：锦里，要早起\n妈：锦里不去了，换文殊院喝茶')
  // A stroke left between the letters would break 锦里不去了 apart and fail the match.
  expect(days.flat().map(entry => entry.kind === 'place' ? `${entry.word} ${entry.note}` : entry.kind === 'text' ? entry.text : '').join('\n')).toMatch(/^[^\u2060]*锦里不去了[^\u2060]*$/)
})
