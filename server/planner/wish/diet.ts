import type { Dish } from '../../services/gazetteer/tables'

/** What somebody doesn't eat, and how to tell it by a dish's name and note. */
export interface Diet {
  example: string
  words: RegExp
  holds: RegExp
  /** What the plan did about it. */
  says: string
}

const fish = '[鱼虾蟹蛎蚝蛤贝螺鱿蛏鳝鳗]|[海河]鲜|海[味参肠]|虫熬成冻'
const pork = '(?<![牛羊鸡鸭鹅驴马兔鱼虾蟹果椰])肉|[猪腊肘蹄酒]|火腿|排骨|五花|[大肥香血]肠|烧白|叉烧'
const meat = /[猪肉腊肘蹄鸭鹅羊驴兔骨肠肚杂肝血涮鱼虾蟹蛎蚝蛤贝螺鱿蛏鳝鳗虫]|鸡(?!蛋|头米)|牛(?!奶)|火腿|五花|火锅|高汤|[海河]鲜|海[味参]/
const refuses = '(?:不[能会敢想太]?[吃碰沾]|[吃碰]不了|[忌戒怕]|别[放有要吃]?)'

export const diets: Diet[] = [
  { example: '我吃素', words: /素食|吃素|吃斋|全素|不吃荤|不吃肉|vegetarian|vegan/i, holds: meat, says: '菜都挑了素的，点菜时再问一句用不用荤油' },
  { example: '我们是回族，要清真', words: /清真|回族|穆斯林|halal/i, holds: new RegExp(pork), says: '菜里没有猪肉，进店认准清真的牌子' },
  { example: '孩子不吃辣', words: new RegExp(`${refuses}(?:太|一点|了)?辣|[不免微]辣(?!不)|少辣`), holds: /[辣麻]|火锅|红油|[花剁泡]椒|酸汤/, says: '菜都挑了不辣的，点菜时再说一声免辣' },
  { example: '老公海鲜过敏', words: new RegExp(`(?:海鲜|[虾蟹鱼贝])[^，。]{0,3}过敏|${refuses}(?:海鲜|[鱼虾])`), holds: new RegExp(fish), says: '菜里避开了海鲜' },
  { example: '不吃羊肉', words: new RegExp(`${refuses}牛?羊`), holds: /羊/, says: '菜里避开了羊肉' },
  { example: '不吃牛肉', words: new RegExp(`${refuses}牛`), holds: /牛(?!奶)/, says: '菜里避开了牛肉' },
  { example: '花生过敏', words: /(?:花生|坚果)[^，。]{0,3}过敏/, holds: /花生|核桃|坚果|杏仁|芝麻/, says: '菜里避开了花生和坚果' },
]

export const readDiets = (text: string) => diets.filter(({ words }) => words.test(text))

export const isEaten = ({ name, note }: Dish, diets: readonly Diet[]) => !diets.some(({ holds }) => holds.test(name + note))
