/*
 * Holds the journals of three trips as plain data: what was spent, what the diary tells and what
 * travellers paid one another. Each journal names its plan by title and its travellers by
 * nickname, and its `ago` values count back in the `unit` of the journal. The nicknames are those
 * of `people`, but only equal spelling ties the two lists together, as the types accept any
 * string.
 */
import type { systemCategories } from '@contract/billCategories'

/**
 * One entry may carry both `diary` and `spent`, like the one of 14 hours ago with its diary page
 * and 186 yuan of food. The type also lets through an entry with neither.
 */
interface Entry {
  by: string
  /** Hours ago, for the trip under way; days ago for the others. */
  ago: number
  /** What the diary tells, with the place and its picture. */
  diary?: { title: string, words: string, place: string }
  /**
   * A misspelt category doesn't compile, because `on` takes only the keys of `systemCategories`.
   * `shared` is left out for costs such as the 98 yuan of tea for colleagues.
   */
  spent?: { on: keyof typeof systemCategories, yuan: number, note: string, /** Among these. */ shared?: string[] }
}

/** Money that one traveller gave another; the receiver has said so, or it waits for him. */
interface Transfer { by: string, to: string, ago: number, yuan: number, note: string, received?: true }

/** What the travellers of a plan wrote down on the way. */
interface Journal { plan: string, city: string, budget: number, unit: 'hours' | 'days', entries: Entry[], transfers?: Transfer[] }

/**
 * The lists for `shared` have the payer among the names: 林小满 pays the 760 yuan of lodging and
 * stands in `lake` herself.
 */
const lake = ['林小满', '大熊的周末', '周末不加班']
const port = ['林小满', '晚风寄信']
const hills = ['大熊的周末', '阿橘爱吃辣']

/**
 * Entries run from the oldest to the newest within each journal. Fractions set the hour where the
 * unit is days: 44 and 43.8 days ago lie 4.8 hours apart.
 */
export const journals: Journal[] = [
  {
    plan: '西湖边的三个早晨',
    city: '杭州',
    budget: 2400,
    unit: 'hours',
    entries: [
      { by: '大熊的周末', ago: 20, spent: { on: '交通', yuan: 73, note: '上海过来的高铁' } },
      { by: '林小满', ago: 17, spent: { on: '住宿', yuan: 760, note: '湖边民宿两晚，大熊打地铺', shared: lake } },
      { by: '周末不加班', ago: 14, diary: { title: '收工，出发', words: '电脑留在公司了。真的。', place: '清河坊历史街区' }, spent: { on: '美食', yuan: 186, note: '定胜糕、葱包桧和三碗藕粉', shared: lake } },
      { by: '林小满', ago: 5, spent: { on: '美食', yuan: 84, note: '三碗片儿川，加了两个蛋', shared: lake } },
      { by: '大熊的周末', ago: 3, diary: { title: '桥上只有我们和大爷', words: '闹钟五点四十。雾散的那一刻，三个人都没说话，周末不加班说了句“值了”。', place: '断桥残雪' } },
      { by: '大熊的周末', ago: 1.5, spent: { on: '购物', yuan: 98, note: '给同事带的龙井，二两' } },
    ],
    transfers: [
      { by: '周末不加班', to: '林小满', ago: 4, yuan: 200, note: '房费先给你', received: true },
      { by: '大熊的周末', to: '林小满', ago: 1, yuan: 150, note: '房费和片儿川' },
    ],
  },
  {
    plan: '半城烟火，半城神仙',
    city: '泉州',
    budget: 2000,
    unit: 'days',
    entries: [
      { by: '晚风寄信', ago: 44, spent: { on: '住宿', yuan: 420, note: '古城里的红砖小楼，两晚', shared: port } },
      { by: '林小满', ago: 43.8, diary: { title: '石塔上的猴子', words: '找了二十分钟。晚风说她第一眼就看见了，只是想看我找。', place: '泉州开元寺' }, spent: { on: '其他', yuan: 10, note: '一把香' } },
      { by: '林小满', ago: 43.5, spent: { on: '美食', yuan: 132, note: '姜母鸭，姜也吃完了', shared: port } },
      { by: '晚风寄信', ago: 42.4, diary: { title: '头上有一个花园', words: '阿姨问要几朵，我说都要。寄给自己的明信片上，邮戳盖在了花上。', place: '蟳埔村' }, spent: { on: '其他', yuan: 100, note: '两个人的簪花', shared: port } },
      { by: '林小满', ago: 42.1, spent: { on: '交通', yuan: 38, note: '去洛阳桥的车', shared: port } },
    ],
  },
  {
    plan: '重庆不认路指南',
    city: '重庆',
    budget: 1800,
    unit: 'days',
    entries: [
      { by: '阿橘爱吃辣', ago: 34.6, spent: { on: '美食', yuan: 268, note: '火锅。他说微辣，我说好', shared: hills } },
      { by: '大熊的周末', ago: 34.5, diary: { title: '微辣', words: '我喝了四瓶豆奶。阿橘在对面面不改色地涮脑花。', place: '南山一棵树观景台' } },
      { by: '大熊的周末', ago: 34.2, spent: { on: '门票', yuan: 40, note: '索道两张，单程', shared: hills } },
      { by: '大熊的周末', ago: 33.9, spent: { on: '住宿', yuan: 510, note: '在一楼，也在九楼' } },
    ],
  },
]
