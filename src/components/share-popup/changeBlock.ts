/*
 * Switches a block on or off and tells the rest of the app. Nothing is announced until the reader
 * has confirmed and the server has agreed; the result is true just in that case.
 */
import { writerBlocked } from '@/composables/postNews'
import { tellChange } from '@/composables/useChanges'
import { tellMark } from '@/composables/useMarks'
import { confirm, toast } from '@/kit'
import { api } from '@/utils/core/fun'

/** Blocks a user, or lets him back in, once the reader has confirmed it. */
export async function changeBlock(to_user_id: number | string, blocked: boolean): Promise<boolean> {
  // `blocked` is how things stand now, not what is wanted: true asks to lift the block.
  if (!await confirm({ content: blocked ? '确认解除该用户？' : '确认拉黑该用户？', confirmText: '确认' }))
    return false
  const reply = await api.loginPost('friend/Black', blocked ? 'removeData' : 'addData', { to_user_id }, true)
  if (reply.code !== 1)
    return false
  if (!blocked) {
    // Blocking also ends the reader's following. The answer isn't waited for; the mark is cleared
    // at once. Lifting a block doesn't bring the following back.
    void api.loginPost('friend/Follow', 'editFollow', { to_user_id, type: 0 })
    tellMark('follow', Number(to_user_id), false)
    writerBlocked(Number(to_user_id))
  }
  tellChange('block')
  toast(reply.msg)
  return true
}
