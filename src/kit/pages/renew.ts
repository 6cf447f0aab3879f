import { ref } from 'vue'
import { confirm } from '../dialogs/questions'
import { alivePages } from './stack'

/** What can't be fetched of the app isn't there any more. */
export const isOutdated = ref(false)
let isAsking = false

const serverAnswers = (patience = 5000) => fetch(location.href, { signal: AbortSignal.timeout(patience) }).then(answer => answer.ok, () => false)

/** For a page whose code didn't come: tells why, before it says anything. */
export async function lookForUpdate() {
  isOutdated.value = await serverAnswers(1500)
}

/**
 * For when a part of the app can't be fetched. If the server answers, there is a newer app, whose parts have other files,
 * and a reload brings it: whoever hasn't asked for one, or may lose by it, decides. Answers false where the line is lost.
 */
export async function renew(isWanted = false): Promise<boolean> {
  isOutdated.value = await serverAnswers()
  if (!isOutdated.value || isAsking)
    return isOutdated.value
  isAsking = true
  const isWriting = alivePages.value.some(page => page.mayGo)
  const content = `重新加载后即可继续使用。${isWriting ? '没有保存的内容可能会丢失，请先保存。' : ''}`
  if ((isWanted && !isWriting) || await confirm({ title: '发现新版本', content, confirmText: '重新加载' }))
    location.reload()
  isAsking = false
  return true
}
