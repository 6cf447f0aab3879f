import type { DayStructure, PlanRecord } from '@contract/records/plan'
import { blankPlan } from '@contract/records/plan'
import { bigStorage, unlessSilent } from '@/kit'
import { api } from '@/utils/core/fun'

/** What a plan is beside its days. */
export type PlanHead = Omit<PlanRecord, 'id' | 'day' | 'plan_json'>

/** What was changed in an editor and isn't on the server yet. */
export interface PlanDraft {
  /** -1 for a plan that was never saved. */
  id: number
  /** Names the editing, at the server too. */
  key: string
  /** Of the stored plan that it was made from. Earlier versions kept none. */
  version?: number
  /** The changed fields alone: others may have been changed by somebody else meanwhile. */
  head: Partial<PlanHead>
  /** Absent while no day was changed. */
  days?: DayStructure[]
  /** The stored days that these were made from. */
  base?: DayStructure[]
  /** The stored introduction, from which the own one was made. */
  baseNote?: string
  /** Those that were sent without an answer. */
  sentNotes?: string[]
  /** All days that were sent without an answer, the first ones first: the server may have any of them. */
  unanswered?: DayStructure[][]
  /** Earlier versions kept one of them alone. */
  sent?: DayStructure[]
  /** Unix seconds. */
  time: number
}

type DraftName = `plan-draft:${string}`

declare module '@/kit/storage/keys' {
  interface BigStored {
    [name: DraftName]: PlanDraft
  }
}

/** The plan that an editing has begun at the server, or 0. Nothing without an answer: on a silent line, nobody is kept from his plan by this. */
export async function findBegun(key: string): Promise<number | undefined> {
  const reply = await unlessSilent(api.post('plan/Plan', 'getBegun', { key }))
  return reply?.code === 1 ? reply.data : undefined
}

/** What an account has left unsaved on this phone; the next user never meets it. Each window keeps its own. */
export function draftsOf(user: number) {
  const all = `plan-draft:${user}:` as const

  /** The latest first. */
  async function list(): Promise<PlanDraft[]> {
    const names = (await bigStorage.keys()).filter((name): name is DraftName => name.startsWith(all))
    const drafts = await Promise.all(names.map(name => bigStorage.get(name)))
    return drafts.filter(draft => draft !== '').map(({ sent, ...draft }) => sent ? { ...draft, unanswered: [sent] } : draft).sort((a, b) => b.time - a.time)
  }

  return {
    list,
    /** What this very editing has left: another window may edit the same plan. */
    read: async (key: string): Promise<PlanDraft | undefined> => (await list()).find(draft => draft.key === key),
    /**
     * The plan that a new one's editing has made at the server, when the phone never heard so. The draft is that
     * plan's from then on, with what was chosen for it. Undefined without such a plan, or without a line to ask over.
     */
    async findPlan(key: string): Promise<number | undefined> {
      const begun = await findBegun(key)
      if (!begun)
        return undefined
      const draft = (await list()).find(draft => draft.key === key)
      if (draft && draft.id <= 0) {
        const blank = blankPlan()
        // An introduction may have arrived, and been taken out here since.
        const sentNote = draft.sentNotes?.find(Boolean)
        const chosen = Object.entries(draft.head).filter(([field, value]) => value !== blank[field as keyof PlanHead] || (field === 'note' && sentNote))
        await bigStorage.set(`${all}${key}`, { ...draft, id: begun, head: Object.fromEntries(chosen) })
      }
      return begun
    },
    /** Whether the phone has kept it. */
    write: (draft: PlanDraft): Promise<boolean> => bigStorage.set(`${all}${draft.key}`, draft),
    /** Takes a draft away, unless another window has written it anew since. Earlier versions named a stored plan's by its id. */
    async remove({ id, key, time }: PlanDraft) {
      for (const name of [`${all}${key}`, `${all}${id}`] as const) {
        const there = await bigStorage.get(name)
        if (there && there.time <= time)
          await bigStorage.remove(name)
      }
    },
  }
}
