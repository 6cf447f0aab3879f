/*
 * Runs whole notes through readNote and compares only how their places fall into days. The tables
 * feed three kinds of text: three fixed sentences behind many ways of beginning a day, lists whose
 * numbers or labels must not split the trip, and single notes with the exact days expected. A
 * change to one pattern for marks can pass one table and break another, so they belong together.
 */
import { expect, it } from 'vitest'
import { readNote } from './index'

/**
 * Gives one string for each day, with its places as the text words them. Dishes and plain text are
 * dropped, but a day without a place stays as '', so it still counts.
 */
const daysOf = (text: string) => readNote(text).days.map(day => day.flatMap(entry => entry.kind === 'place' ? [entry.word] : []).join(' '))

/** No word for the length of the trip: only the beginnings of its parts tell the days. */
const told = ['武侯祠看红墙，锦里吃糖油果子', '都江堰，风大', '杜甫草堂，下午去机场']
const days = ['武侯祠 锦里', '都江堰', '杜甫草堂']

// Heads are glued straight onto the sentences, so each brings its own space or punctuation: the
// pattern for a bare 16 needs the space behind it. 还剩3天 to 还剩1天 counts down, yet the days are
// expected in the order of the text.
it.each([
  ['9月29 ', '9月30 ', '10月1 '],
  ['16 ', '17 ', '18 '],
  ['廿九，', '三十，', '三十一，'],
  ['腊月廿九抵蓉，', '三十，', '初一，'],
  ['首日 ', '二日 ', '末日 '],
  ['头天', '二天', '三天'],
  ['雨天1：', '雨天2：', '雨天3：'],
  ['十六去', '十七去', '十八去'],
  ['腊月廿九，', '除夕，', '大年初一，'],
  ['还剩3天：', '还剩2天：', '还剩1天：'],
  ['DAY一 ', 'Day ② ', 'day three '],
  ['Chapter 1 ', 'Chapter 2 ', 'Chapter 3 '],
  ['婚礼前一天：', '婚礼当天：', '婚礼后一天：'],
  ['first day ', 'next day ', 'last day '],
  ['五月三日，', '四日，', '五日，'],
  ['第一页 ', '第二页 ', '第三页 '],
  ['落地日｜', '看水日｜', '发呆日｜'],
  ['下雨那天', '放晴那天', '临走那天'],
])('days that begin with %s and %s', (...heads) => {
  expect(daysOf(`成都玩了一圈\n${told.map((text, i) => heads[i] + text).join('\n')}`)).toEqual(days)
  // The same days within one line, where a mark has to be found after 。 and not only at a line's
  // start.
  expect(daysOf(`成都玩了一圈。${told.map((text, i) => heads[i] + text).join('。')}`)).toEqual(days)
})

// Only the number of days is checked here, not which places were found.
it.each([
  ['places', '成都必去\n1. 锦里\n2. 武侯祠\n3. 杜甫草堂'],
  ['reasons', '喜欢成都的理由\n其一，锦里晚上好看\n其二，武侯祠凉快'],
  ['advice', '成都避雷：\n1. 锦里别信黑导游\n2. 武侯祠远，去机场要提前走'],
  ['hours', '成都\n10：锦里\n11：武侯祠'],
  ['lines of the metro', '成都地铁\n2号线 锦里\n3号线 武侯祠'],
  ['versions', '成都攻略\nv1.1 锦里\nv1.2 武侯祠\nv1.3 杜甫草堂'],
  ['marks', '锦里,好玩,4.7\n武侯祠,一般,4.6'],
])('no days in a list of %s', (_, text) => expect(daysOf(text)).toHaveLength(1))

// Days are expected in the order of the trip: 鸣沙山 comes first although 第二天 is told before 第一天.
// 1-2号 yields two empty days, while D3 and D4 alone yield two days, not four.
it.each([
  ['what was seen before is no day of dates', '兵马俑以前看过，这回看别的\n周五 大雁塔\n周六 碑林', ['大雁塔', '碑林']],
  ['two dates before the third', '成都，1-2号躺着，3号都江堰，4号杜甫草堂', ['', '', '都江堰', '杜甫草堂']],
  ['told without a stop, in one breath', '就是第一天嘛 在成都锦里瞎逛 然后第二天才去的都江堰 最后一天杜甫草堂', ['锦里', '都江堰', '杜甫草堂']],
  ['as many names of days as days', '成都周末，从宽窄巷子住处出发\n周六爬青城山，3号索道最快\n周日写作业', ['青城山', '']],
  ['stays below their sum', '福州和泉州三天：福州两天，三坊七巷、鼓山；泉州一天，开元寺', ['三坊七巷', '鼓山', '开元寺']],
  ['a lens that is no date', '成都\nDAY ONE 锦里，17-40够用\nDAY TWO 都江堰', ['锦里', '都江堰']],
  ['the last ones alone', '成都自驾，接上篇\nD3 都江堰\nD4 杜甫草堂', ['都江堰', '杜甫草堂']],
  ['a hotel that is changed the next day', '三亚\n第一天蜈支洲岛潜水。第二天换到海棠湾，免税城', ['蜈支洲岛', '免税城']],
  ['a day behind what is told of its place', '敦煌\n莫高窟的票难抢，只抢到第二天上午的\n所以第一天先去鸣沙山', ['鸣沙山', '莫高窟']],
  ['dates above them that tell when the trip is', '出发日期：2027-05-01\n返回日期：2027-05-03\n5月1日（周六）锦里\n5月2日（周日）都江堰\n5月3日 杜甫草堂', ['锦里', '都江堰', '杜甫草堂']],
  ['from when to when, and then each', '时间：5.1-5.2\n地点：成都\n5.1 锦里\n5.2 都江堰', ['锦里', '都江堰']],
  ['as many numbers as days, some without a stop', '成都跟团（四天）：①接站②锦里③都江堰④散团', ['', '锦里', '都江堰', '']],
  ['numbers, and no word of days', '喜欢成都：一、锦里好看。二、武侯祠凉快。三、杜甫草堂很静', ['锦里 武侯祠 杜甫草堂']],
  ['a length at the end of a headline', '成都—都江堰 3日\n9/9 锦里\n9/10 武侯祠\n9/11 都江堰', ['锦里', '武侯祠', '都江堰']],
  ['a day of the month that ends as another one', '成都跨年：31号锦里；1号武侯祠；2号都江堰', ['锦里', '武侯祠', '都江堰']],
  ['a day that is called in two ways', '大年初三出发，初三到成都，锦里；初四都江堰', ['锦里', '都江堰']],
])('%s', (_, text, days) => expect(daysOf(text)).toEqual(days))
