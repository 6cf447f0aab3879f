import type { Editor } from './editor'
import type { PlanDraft } from '@/store/planDrafts'
import { isSame } from '@contract/records/plan'
import { onScopeDispose } from 'vue'
import { useKeeping } from '@/composables/useKeeping'
import { decide, toast } from '@/kit'
import { hold, isHeld, release } from '@/store/holds'
import { draftsOf } from '@/store/planDrafts'
import { time } from '@/utils/core/fun'
import { headWith, notesOf } from './editor'
import { whenBothChanged } from './whenBothChanged'

/** Keeps what isn't saved yet on the phone, so that neither a reload nor a dead server loses it. */
export function useDraft(editor: Editor) {
  const { id, key, user, days, head, saved, sent, version, unsaved, changedHead, daysChanged } = editor
  const drafts = () => draftsOf(user.value)
  /** Drafts of which this editor has everything: those of earlier visits go as soon as its own is kept, and that when it is saved. */
  const held = new Map<string, PlanDraft>()
  let toldFull = false

  /** No other window offers it from now on. */
  function take(draft: PlanDraft) {
    void hold(draft.key)
    held.set(draft.key, draft)
  }

  const { keepNow, settle } = useKeeping([days, head, sent], async () => {
    if (!unsaved.value)
      return forget([...held.values()])
    const draft: PlanDraft = {
      id: id.value,
      key: key.value,
      version: version.value,
      head: changedHead.value,
      baseNote: saved.value.head.note,
      sentNotes: notesOf(sent.value.heads),
      ...daysChanged.value && { days: days.value, base: saved.value.days, unanswered: sent.value.days },
      time: Math.floor(Date.now() / 1000),
    }
    take(draft)
    if (await drafts().write(draft))
      return forget([...held.values()].filter(({ key }) => key !== draft.key))
    if (!toldFull) {
      toldFull = true
      toast('手机存储已满，请尽快保存计划')
    }
  })

  async function forget(gone: PlanDraft[]) {
    gone.forEach(({ key }) => held.delete(key))
    await Promise.all(gone.map(drafts().remove))
    gone.forEach(({ key }) => release(key))
  }
  onScopeDispose(() => held.forEach(({ key }) => release(key)))

  function drop() {
    settle()
    return forget([...held.values()])
  }

  /** The latest of this plan on which no other window writes. */
  async function findLeft() {
    if (id.value < 0)
      return drafts().read(key.value)
    for (const draft of await drafts().list()) {
      if (draft.id === id.value && !await isHeld(draft.key))
        return draft
    }
  }

  /** Takes up what an earlier visit left unsaved, beside all that was saved since. Of a plan that the server has, the user may leave it. */
  async function restore(savedAt?: number) {
    const draft = await findLeft()
    if (!draft)
      return
    if (savedAt !== undefined && isSame({ ...head.value, ...draft.head }, head.value) && (!draft.days || isSame(draft.days, days.value)))
      return drafts().remove(draft)
    const isWanted = savedAt === undefined || await decide({
      title: '',
      content: `您有一份${time.timestampToTime(draft.time)}的记录未保存，是否加载。\n加载后将与${time.timestampToTime(savedAt)}的记录合并。`,
      confirmText: '加载',
    })
    // Who goes back instead of answering is asked again next time.
    if (!isWanted)
      return isWanted === false ? drafts().remove(draft) : undefined
    const here = () => ({ days: days.value, note: head.value.note })
    const own = () => ({ days: draft.days ?? days.value, note: draft.head.note ?? head.value.note })
    const isWritten = draft.days || draft.head.note !== undefined
    // What a new plan began with is this editing's own, whichever try has brought it.
    const isOwn = !draft.base && draft.unanswered?.length && version.value === 1
    const mine = isWritten && savedAt !== undefined ? await whenBothChanged(() => [draft.days && !isOwn ? draft : { ...draft, base: days.value }, own(), here()]) : own()
    if (!mine)
      return
    take(draft)
    // A slow line may still bring what was sent, or has already: a new plan.
    if (savedAt === undefined || draft.version === version.value)
      sent.value = { heads: [], days: draft.unanswered ?? [] }
    editor.changeHead({ ...headWith(draft.head, own().days, mine.days), note: mine.note })
    editor.edit(() => mine.days)
    // Its save tells of what was saved elsewhere since.
    if (savedAt !== undefined)
      version.value = draft.version ?? 0
    // Should the app close now, it is offered once.
    await keepNow()
  }

  return { drop, keepNow, restore }
}
