import { ref } from 'vue'
import { decide, onShow, push } from '@/kit'
import { postDraftsOf } from '@/store/postDrafts'
import { ownId } from '@/utils/core/fun'

type Kind = 'image' | 'video'
const compose = (kind: Kind) => push(`/pages/square/public/${kind}Send`)
const drafts = async () => postDraftsOf(await ownId() ?? 0)

async function keptKind(): Promise<Kind | undefined> {
  const { read } = await drafts()
  return read('video') ? 'video' : read('image') ? 'image' : undefined
}

/** A post that was begun earlier: the home reminds of it, and a new one asks what shall become of it. */
export function usePostDraft() {
  /** One is waiting. */
  const cacheTips = ref(false)
  const look = async () => { cacheTips.value = await keptKind() !== undefined }
  onShow(look)

  /** The one that he is reminded of: another window may have left another. */
  async function drop() {
    const { read, remove } = await drafts()
    const kind = await keptKind()
    if (kind)
      remove(kind, read(kind)?.key)
    await look()
  }

  const goOn = async () => compose(await keptKind() ?? 'image')

  async function begin(kind: Kind): Promise<unknown> {
    if (!await keptKind())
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
