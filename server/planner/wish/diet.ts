/*
 * Matches what a traveller says against a table of diets, then sifts dishes by the diets that fit.
 * Each entry pairs a pattern for the wish's text with one for a dish, so the entries picked by the
 * first step are what the second one needs. Several may fit at once, and a dish has to pass them
 * all.
 */
import type { Dish } from '../../services/gazetteer/tables'

/** What somebody doesn't eat, and how to tell it by a dish's name and note. */
export interface Diet {
  example: string
  /**
   * Without the g flag, as the table is shared between calls and `test` would otherwise remember
   * where it stopped.
   */
  words: RegExp
  holds: RegExp
  /** What the plan did about it. */
  says: string
}

const fish = '[鱼虾蟹蛎蚝蛤贝螺鱿蛏鳝鳗]|[海河]鲜|海[味参肠]|虫熬成冻'
/** What is in them is hardly ever told. */
const filled = '馄饨|[云汤]吞|扁食|抄手|烧麦|锅贴|生煎|[肉菜汤]包|臊子|炸酱|一品锅|水席|十碗|八[碟大碗]|仔翅|茶餐厅|便当'
const meat = new RegExp(`${filled}|[饺笼馅猪肉腊肘蹄鸭鹅鸽羊驴兔骨肠肚杂肝血涮虫鱼虾蟹蛎蚝蛤贝螺鱿蛏鳝鳗]|鸡(?!蛋|头米)|牛(?!奶)|火腿|五花|火锅|高汤|[海河]鲜|海[味参]|烧烤|米粉|小面|汤面|燃面|麻辣烫`)
/**
 * 肉 counts unless 牛 or 羊 stands right before it: 牛肉面 passes, 肉夹馍 doesn't.
 */
const notHalal = new RegExp(`${filled}|[饺笼馅猪腊肘蹄酒鸭鹅鸽驴兔血]|鸡(?!蛋|头米)|(?<![牛羊])肉|火腿|排骨|五花|肥肠|叉烧`)
/**
 * Put in front of a food. 不吃牛羊肉 fits both the 牛 and the 羊 entry, since other animals may stand
 * between.
 */
const refuses = '(?:不[能会敢想太]?[吃碰沾]|[吃碰]不了|[忌戒怕]|别[放有要吃]?)'

export const diets: Diet[] = [
  { example: '我吃素', words: /素食|吃素|吃斋|全素|不吃荤|不吃肉|vegetarian|vegan/i, holds: meat, says: '菜都挑了素的，点菜时再问一句用不用荤油' },
  { example: '我们是回族，要清真', words: /清真|回族|穆斯林|halal/i, holds: notHalal, says: '菜以牛羊肉和面食为主，进店认准清真的牌子' },
  { example: '孩子不吃辣', words: new RegExp(`${refuses}(?:太|一点|了)?辣|[不免微]辣(?!不)|少辣`), holds: /[辣麻]|火锅|红油|[花剁泡]椒|酸汤|担担|串串|回锅|血[旺鸭]|豌杂|口味|冒菜|抄手|燃面|肺片|钵钵|小炒|江湖菜|烧烤|小龙虾/, says: '菜都挑了不辣的，点菜时再说一声免辣' },
  { example: '老公海鲜过敏', words: new RegExp(`(?:海鲜|[虾蟹鱼贝])[^，。]{0,3}过敏|${refuses}(?:海鲜|[鱼虾])`), holds: new RegExp(fish), says: '菜里避开了海鲜' },
  ...Object.entries({ 羊: '羊', 牛: '牛(?!奶)', 鸭: '鸭', 猪: `${filled}|[饺笼猪腊肘蹄]|(?<![牛羊驴])肉|火腿|排骨|五花|肥肠|叉烧` }).map(([animal, holds]) =>
    ({ example: `不吃${animal}肉`, words: new RegExp(`${refuses}[牛羊猪鸡鸭鹅]*${animal}`), holds: new RegExp(holds), says: `菜里避开了${animal}肉` })),
  { example: '花生过敏', words: /(?:花生|坚果)[^，。]{0,3}过敏/, holds: /花生|核桃|坚果|杏仁|芝麻/, says: '菜里避开了花生和坚果' },
  { example: '奶奶80岁，要吃软一点的', words: /牙口|牙不好|假牙|[咬嚼]不动|[吃菜][^，。]{0,3}软|软[一和烂]|好消化|(?<!\d)[89]\d(?:多?岁|高龄)|[八九]十[多几一二三四五六七八九]?岁/, holds: /[烤串脆炸煎馕干骨螺蟹辣硬嚼腊]|锅盔|筋道|弹牙|麻花|牛排/, says: '菜都挑了软和清淡的，点菜时请店家再煮烂一点' },
  { example: '爸爸有糖尿病', words: /糖尿病|血糖高?|控糖/, holds: /[糖甜糕蜜酥]|奶茶|冰棍/, says: '菜里避开了甜的，随身带上药和几块糖' },
]

export const readDiets = (text: string) => diets.filter(({ words }) => words.test(text))

/**
 * One match is enough to drop the dish; without diets every dish passes.
 */
export const isEaten = ({ name, note }: Dish, diets: readonly Diet[]) => !diets.some(({ holds }) => holds.test(name + note))
