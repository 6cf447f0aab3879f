/*
 * Loads a post and holds what its page shows of it. A failed load ends in one of three ways: a
 * lost line keeps the post and sets `lost`, a refusal leaves the page open with `closed` if the
 * reader has comments there, and otherwise he is sent back. Changes are passed on through postRead
 * and postRemoved, so that other places can follow.
 */
import type { PostRecord } from '@contract/records/post'
import { ref } from 'vue'
import { postRead, postRemoved } from '@/composables/postNews'
import { useAction } from '@/composables/useAction'
import { useLater } from '@/composables/useLater'
import { useLost } from '@/composables/useLost'
import { followMarks } from '@/composables/useMarks'
import { toast, usePage } from '@/kit'
import { api, isLost, tools, whenSignedIn } from '@/utils/core/fun'

/** The post of the page. What is shown stays when the line is lost. */
export function usePost(id: number) {
  const page = usePage()
  const post = ref<PostRecord>()
  const lost = useLost(load)
  const closed = ref(false)
  followMarks(() => [post.value])

  const goBack = useLater(() => tools.goBack(), 500)

  async function load() {
    lost.value = false
    const reply = await api.post('square/Publish', 'getInfo', { id })
    if (reply.code === 1) {
      post.value = reply.data
      postRead(reply.data)
      return whenSignedIn(() => api.ownPost('square/View', 'addLog', { square_id: id }))
    }
    lost.value = isLost(reply)
    if (lost.value)
      return
    // What the reader has said there himself stays his.
    const own = await api.ownPost('square/Comment', 'getSquareComment', { page: 1, square_id: id })
    closed.value = own.code === 1 && own.data.length > 0
    if (closed.value) {
      post.value = undefined
      return
    }
    toast(reply.msg ?? '')
    // Goes back after half a second, which leaves time to read the message.
    goBack()
  }

  const [remove] = useAction(() => api.loginPost('square/Publish', 'deleteData', { id }), {
    ask: { title: '提示', content: '删除该帖子？' },
    done: async () => {
      // The page is left first, and the removal is announced after that.
      await page.leave()
      postRemoved(id)
    },
  })

  function countComments(change: number) {
    if (!post.value)
      return
    post.value.comment_count += change
    postRead(post.value)
  }

  return { post, lost, closed, load, remove, countComments }
}
