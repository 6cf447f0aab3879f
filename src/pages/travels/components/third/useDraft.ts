import type { Editor } from './editor'
import { onScopeDispose, watch } from 'vue'
import { confirm, toast } from '@/kit'
import { draftsOf } from '@/store/planDrafts'
import { time } from '@/utils/core/fun'

/** So long a change may wait until the phone keeps it. */
const PAUSE = 2000

/** Keeps what isn't saved yet on the phone, so that neither a reload nor a dead server loses it. */
export function useDraft(editor: Editor) {
  const { id, key, user, days, head, version, unsaved, changedHead, daysChanged } = editor
  const name = () => ({ id: id.value, key: key.value })
  const drafts = () => draftsOf(user.value)
  let waiting: ReturnType<typeof setTimeout> | undefined
  let toldFull = false

  async function write() {
    clearTimeout(waiting)
    waiting = undefined
    if (!unsaved.value)
      return
    const kept = await drafts().write({
      ...name(),
      head: changedHead.value,
      days: daysChanged.value ? days.value : undefined,
      version: version.value,
      time: Math.floor(Date.now() / 1000),
    })
    if (!kept && !toldFull) {
      toldFull = true
      toast('手机存储已满，请尽快保存计划')
    }
  }

  watch([days, head], () => {
    if (unsaved.value)
      waiting ??= setTimeout(write, PAUSE)
  })

  // A phone that puts the app aside may never come back to it.
  const putAside = () => void (document.visibilityState === 'hidden' && waiting && write())
  document.addEventListener('visibilitychange', putAside)
  onScopeDispose(() => {
    document.removeEventListener('visibilitychange', putAside)
    if (waiting)
      void write()
  })

  async function drop(plan = name()) {
    clearTimeout(waiting)
    waiting = undefined
    await drafts().remove(plan)
  }

  /** After a save: what it didn't send stays kept. */
  async function settle(plan: ReturnType<typeof name>) {
    await drop(plan)
    await write()
  }

  /** Takes up what an earlier visit left unsaved. Of a plan that the server has, the user may choose that one instead. */
  async function restore(savedAt?: number) {
    const draft = await drafts().read(name())
    if (!draft)
      return
    const isWanted = savedAt === undefined || await confirm({
      title: '',
      content: `您有一份${time.timestampToTime(draft.time)}的记录未保存，是否加载。\n加载后将覆盖当前，${time.timestampToTime(savedAt)}的记录。`,
      confirmText: '加载',
    })
    if (!isWanted)
      return drop()
    editor.changeHead(draft.head)
    if (draft.days) {
      editor.edit(() => draft.days!)
      version.value = draft.version
      key.value = draft.key
    }
  }

  return { drop, settle, restore }
}
