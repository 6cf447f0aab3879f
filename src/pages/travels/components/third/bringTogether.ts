import type { DayStructure } from '@contract/records/plan'
import type { Clash } from '@contract/records/plan/merge'
import type { PlanDraft } from '@/store/planDrafts'
import { dayTitle, innerItems, isSame } from '@contract/records/plan'
// Apart from the others: whoever only reads a plan does without it.
import { mergeDays } from '@contract/records/plan/merge'
import { summaryOf } from '@/components/sort-component/summaryOf'
import { tellBoth } from '@/composables/askWhich'
import { choose, confirm } from '@/kit'

type Days = DayStructure[]
type Beginning = Pick<PlanDraft, 'base' | 'unanswered' | 'baseNote' | 'sentNotes'>
/** What people write together: the days of a plan, and its introduction. */
interface Written { days: Days, note: string }
type Versions = [from: Beginning, mine: Written, theirs: Written & { isOpen?: boolean }]

/** More than these aren't named one by one. */
const MOST_NAMED = 5

const matters: Record<string, string> = {
  'note': '简介',
  'order': '顺序',
  'place': '所在天数',
  'date': '日期',
  'name': '名称',
  'value.name': '名称和位置',
  'value.start': '路线',
  'value.startTime': '时间',
  'value.price': '价格',
  'value.note': '备注',
  'value.img': '图片',
  'value.images': '图片',
  'value.title': '标题',
  'value.list': '内容',
  'value.value': '内容',
}

function ownerOf({ of }: Clash, days: Days): string {
  if (!of)
    return '计划'
  if ('componentList' in of)
    return dayTitle(of, days.findIndex(({ temp_id }) => temp_id === of.temp_id))
  const title = summaryOf(of)
  return `「${title.length > 12 ? `${title.slice(0, 12)}…` : title}」`
}

function describe(clashes: Clash[], mine: Days, theirs: Days): string {
  const lines = clashes.map((clash) => {
    const { of, what } = clash
    const owner = ownerOf(clash, mine.some(({ temp_id }) => temp_id === of?.temp_id) ? mine : theirs)
    return what === 'removed' ? `${owner}（一方已删除）` : `${owner}的${matters[what] ?? '样式'}`
  })
  const named = [...new Set(lines)]
  return [...named.slice(0, MOST_NAMED), ...named.length > MOST_NAMED ? [`等${named.length}处`] : []].join('\n')
}

const itemsIn = (days: Days) => days.flatMap(({ componentList }) => componentList).flatMap(item => [item, ...innerItems(item)])
const ticketsIn = (days: Days) => itemsIn(days).flatMap(({ value }) => value.type === 'traffic' ? value.images : [])
const idsIn = (days: Days) => new Set([...days, ...itemsIn(days)].map(({ temp_id }) => temp_id))

/**
 * The days from which both sides go on: the stored ones that the own were made from, or the last ones that were sent
 * without an answer, when they have arrived: something that came with them stands there, whatever others have made of it
 * since, or all that they changed. Of a new plan, the first are the likeliest: then the line was lost.
 */
function beginningOf({ base, unanswered = [] }: Beginning, theirs: Days): Days {
  const there = idsIn(theirs)
  return unanswered.reduce((from, later) => {
    const known = idsIn(from)
    if ([...idsIn(later)].some(id => there.has(id) && !known.has(id)))
      return later
    const { days, clashes } = mergeDays(from, later, theirs)
    return !clashes.length && isSame(days, theirs) ? later : from
  }, base ?? unanswered[0] ?? [])
}

/** They name their travellers, and may have been put in while nobody else read the plan. */
async function mayShowTickets([from, mine, theirs]: Versions): Promise<boolean> {
  const known = theirs.isOpen ? ticketsIn([...beginningOf(from, theirs.days), ...theirs.days]) : []
  return !theirs.isOpen || ticketsIn(mine.days).every(ticket => known.includes(ticket)) || confirm({ content: '别人也能看到这个计划，新放入的票根可能写着姓名。仍要保存吗？', confirmText: '仍然保存' })
}

/**
 * What was written here with what somebody else has saved since it was begun. He who asks chooses for what both have
 * changed in different ways; nothing, when he doesn't. Where nothing own is left, the saved days come back themselves.
 */
export async function bringTogether(versions: () => Versions): Promise<Written | undefined> {
  if (!await mayShowTickets(versions()))
    return undefined
  const [from, mine, theirs] = versions()
  const base = beginningOf(from, theirs.days)
  const oldNote = from.sentNotes?.includes(theirs.note) ? theirs.note : from.baseNote ?? ''
  const isNoteOpen = new Set([oldNote, mine.note, theirs.note]).size === 3

  function merge(mine: Written, theirs: Written, prefer: 'mine' | 'theirs') {
    const { days, clashes } = mergeDays(base, mine.days, theirs.days, prefer)
    const isTheirs = mine.note === oldNote || (isNoteOpen && prefer === 'theirs')
    return { merged: { days: isSame(days, theirs.days) ? theirs.days : days, note: isTheirs ? theirs.note : mine.note }, clashes }
  }

  const { merged, clashes } = merge(mine, theirs, 'mine')
  if (!clashes.length && !isNoteOpen)
    return merged
  const choice = await choose({
    title: '计划已更新',
    content: [
      `您和其他成员都修改了：\n${describe([...isNoteOpen ? [{ what: 'note' }] : [], ...clashes], mine.days, theirs.days)}`,
      ...tellBoth(merged, merge(mine, theirs, 'theirs').merged),
      '这些以谁的为准？其他修改都会保留。',
    ].join('\n'),
    choices: ['加载最新', '保留我的'],
  })
  if (choice !== 0 && choice !== 1)
    return undefined
  // A place whose picture was still looked up may have come into the plan while he was asked.
  const [, mineNow, theirsNow] = versions()
  return merge(mineNow, theirsNow, choice === 0 ? 'theirs' : 'mine').merged
}
