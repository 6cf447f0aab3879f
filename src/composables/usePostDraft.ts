import { ref } from 'vue'
import { decide, onShow, push } from '@/kit'
import { isHeld } from '@/store/holds'
import { postDraftsOf } from '@/store/postDrafts'
import { ownId } from '@/utils/core/fun'

type Kind = 'image' | 'video'
const compose = (kind: Kind) => push(`/pages/square/public/${kind}Send`)

/** What was begun and stands open in no other window, which would go on writing it. */
async function waiting() {
  const { list, remove } = postDraftsOf(await ownId() ?? 0)
  const all = [...list('video'), ...list('image')]
  const areOpen = await Promise.all(all.map(({ key }) => isHeld(key)))
  return all.filter((_, i) => !areOpen[i]).map(({ type, key }) => ({ type, drop: () => remove(type, key) }))
}

/** A post that was begun earlier: the home reminds of it, and a new one asks what shall become of it. */
export function usePostDraft() {
  /** One is waiting. */
  const cacheTips = ref(false)
  const look = async () => { cacheTips.value = (await waiting()).length > 0 }
  onShow(look)

  /** The one that he is reminded of: another window may have left another. */
  async function drop() {
    (await waiting())[0]?.drop()
    await look()
  }

  const goOn = async () => compose((await waiting())[0]?.type ?? 'image')

  async function begin(kind: Kind): Promise<unknown> {
    if (!(await waiting()).length)
      return compose(kind)
    const goesOn = await decide({ title: '提示', content: '您有一条未编辑的内容', cancelText: '取消编辑', confirmText: '继续编辑' })
    if (goesOn)
      return goOn()
    if (goesOn === undefined)
      return
    await drop()
    return begin(kind)
  }

  return { cacheTips, begin, goOn, drop }
}
