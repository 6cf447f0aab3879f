import { ref } from 'vue'
import { confirm, onShow, push, storage } from '../kit'

declare module '@/kit/storage/keys' {
  interface Stored {
    /** Posts that were begun and not sent, as their composers left them. */
    imageUcgCache: object
    videoUcgCache: object
  }
}

const isKept = (key: 'imageUcgCache' | 'videoUcgCache') => typeof storage.get(key) === 'object' && storage.get(key) !== null
const keptKind = () => isKept('videoUcgCache') ? 'video' : isKept('imageUcgCache') ? 'image' : undefined
const compose = (kind: 'image' | 'video') => push(`/pages/square/public/${kind}Send`)

/** A post that was begun earlier: the home reminds of it, and a new one asks what shall become of it. */
export function useDraft() {
  /** One is waiting. */
  const cacheTips = ref(false)
  const look = () => { cacheTips.value = keptKind() !== undefined }
  onShow(look)

  function drop() {
    storage.remove('videoUcgCache')
    storage.remove('imageUcgCache')
    look()
  }

  const goOn = () => compose(keptKind() ?? 'image')

  async function begin(kind: 'image' | 'video') {
    if (!keptKind())
      return compose(kind)
    if (await confirm({ title: '提示', content: '您有一条未编辑的内容', cancelText: '取消编辑', confirmText: '继续编辑' }))
      return goOn()
    drop()
    return compose(kind)
  }

  return { cacheTips, begin, goOn, drop }
}
