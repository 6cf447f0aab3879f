import type { DayStructure } from '@contract/records/plan'
import { isSame, mergeDays } from '@contract/records/plan'
import { choose } from '@/kit'

type Days = DayStructure[]

function namesOf(ids: string[], mine: Days, theirs: Days) {
  const at = (days: Days, id: string) => days.findIndex(day => day.temp_id === id)
  return ids.map(id => `第${(at(mine, id) < 0 ? at(theirs, id) : at(mine, id)) + 1}天`).join('、')
}

/**
 * The own days with what somebody else has saved since they were begun. He who asks chooses for days that both
 * have changed; nothing, when he doesn't. Where nothing own is left, the saved days come back themselves.
 */
export async function bringTogether(base: Days, mine: Days, theirs: Days): Promise<Days | undefined> {
  let merged = mergeDays(base, mine, theirs)
  if (merged.clashes.length) {
    const choice = await choose({
      title: '计划已更新',
      content: `其他成员刚刚也修改了${namesOf(merged.clashes, mine, theirs)}。\n加载最新内容会放弃您对这些天的修改，保留我的会覆盖对方的修改。`,
      choices: ['加载最新', '保留我的'],
    })
    if (choice !== 0 && choice !== 1)
      return undefined
    merged = mergeDays(base, mine, theirs, choice === 0 ? 'theirs' : 'mine')
  }
  return isSame(merged.days, theirs) ? theirs : merged.days
}
