/*
 * Lays down which entries a chooser offers in each of its modes, grouped under titles. An entry
 * pairs a name and an icon with a type, which is either a kind of plan item or a way of adding
 * that isn't a kind itself. Entries used in several modes are made once and shared as the same
 * objects, so a change to one shows wherever it is listed. The names of the modes are taken from
 * the table itself.
 */
import type { PlanItemType } from '@contract/records/plan'

/** Ways of adding that make items of other types. */
type Adder = 'continuous' | 'hongai' | 'hongtext' | 'xiaohongshu' | 'suggestion' | 'material' | 'travelsAdd' | 'nearbyAttractions'

/**
 * Not each entry type can be stored as an item: code that makes an item from it has to sort out
 * the adders first.
 */
export type EntryType = PlanItemType | Adder

export interface Entry {
  type: EntryType
  name: string
  icon: string
}

const entry = (name: string, type: EntryType, icon: string): Entry => ({ name, type, icon })

const food = entry('美食', 'delicacy', 'utensils')
const traffic = entry('交通', 'traffic', 'car')
const checklist = entry('待办清单', 'inventory', 'check-list')
const wide = entry('大图', 'bigImg', 'gallery')
const material = entry('素材库', 'material', 'box')
const diary = entry('从游记导入', 'travelsAdd', 'book')

/**
 * Mode `one` uses this list as it is. Mode `two` maps it to a new array in which the copied
 * location entry is called 地点, so 单地点 stays untouched here. Whatever is added here appears in
 * both.
 */
const list = [
  entry('单地点', 'location', 'map-point'),
  entry('批量加地点', 'continuous', 'map-point-add'),
  traffic,
  food,
  entry('分割线', 'partition', 'divider'),
  checklist,
  entry('AI解析', 'hongai', 'magic'),
  entry('天气', 'weather', 'cloud-sun'),
  entry('文本导入', 'hongtext', 'document-text'),
  entry('模拟花费', 'simulatedExpenses', 'calculator'),
  entry('附近景点', 'nearbyAttractions', 'radar'),
]
const medium = [wide, entry('小图', 'smallImg', 'gallery-wide'), entry('文本', 'text', 'text'), entry('视频', 'video', 'video')]

/**
 * What can be added where: one, an item of the day; two, an item linked to a place; type, an entry of a group;
 * material, an item of the material library.
 */
export const entryGroups = {
  one: [
    { title: '常用', entries: list },
    { title: '行程位', entries: [entry('样式一', 'type', 'grid-3'), entry('样式二', 'type', 'grid-2')] },
    { title: '图文', entries: medium },
    { title: '从别处加入', entries: [entry('内嵌计划', 'plan', 'notebook'), material, diary] },
  ],
  two: [
    { title: '常用', entries: list.map(item => item.type === 'location' ? { ...item, name: '地点' } : item) },
    { title: '图文', entries: medium },
    { title: '从别处加入', entries: [material, diary] },
  ],
  type: [{ title: '', entries: [entry('地点', 'location', 'map-point'), food, wide] }],
  material: [{ title: '', entries: [entry('地点', 'location', 'map-point'), entry('地点连加', 'continuous', 'map-point-add'), traffic, food, checklist] }],
} satisfies Record<string, { title: string, entries: Entry[] }[]>

/**
 * Works because the table is checked with `satisfies`: its own four keys survive. Annotated as a
 * Record<string, …> it would make this plain string.
 */
export type ChooserMode = keyof typeof entryGroups
