/*
 * Answers the calls for listing, reading, publishing, editing and deleting posts, for counting
 * views and for the current topics. Publishing checks files, linked plans and pace, in this order,
 * before the post is saved. A model with an id above 0 then changes an existing post; otherwise a
 * new one is saved.
 */
import type { PostModel, squarePostCalls } from '@contract/calls/square/posts'
import type { Settings } from '../../settings'
import type { Handlers } from '../handler'
import { isWhole } from '@contract/call'
import { wholePost } from '@contract/calls/square/posts'
import { postsOf } from '../../data/posts/posts'
import { countView, readPost } from '../../data/posts/record'
import { isPostAuthor, postAllowed } from '../../data/posts/rights'
import { changePost, maySharePlans, removePost, savePost } from '../../data/posts/save'
import { currentTopics } from '../../data/posts/topics'
import { sizeOf } from '../../pictures/size'
import { isOwnPicture } from '../../services/bucket'
import { incomplete, ok, overtaken, ownRows, refuse, signedIn } from '../handler'
import { isTooFast, tooFast } from '../pace'

const gone = refuse('内容不存在')

/** Uploaded, drawn or bundled by us, the films of the first posts among them. */
function isOwnFile(settings: Settings, address: string) {
  // The pattern is tied to both ends and allows no further slash: /static/films/sea-1.mp4 passes,
  // /static/films/a/b.mp4 does not.
  return isOwnPicture(settings, address) || /^\/static\/films\/[\w-]+\.mp4$/.test(address)
}

/**
 * Absent and empty addresses drop out here, or a post without a film would fail the ownership
 * check on ''.
 */
const filesOf = ({ images = [], video = '', video_image = '' }: PostModel) => [...images, video, video_image].filter(Boolean)

export const squarePostHandlers: Handlers<typeof squarePostCalls> = {
  'square/Publish getList': ownRows(({ db, me }, query) => postsOf(db, me.id, me.id, query)),
  'square/Publish getUserList': async ({ db, me }, { user_id, ...query }) => ok(user_id ? await postsOf(db, me?.id, user_id, query) : []),

  'square/Publish getInfo': async ({ db, me, settings }, { id }) => {
    const post = await readPost(db, me?.id, id, address => sizeOf(settings, address))
    return post ? ok(post) : gone
  },
  'square/Publish addData': signedIn(async ({ db, me, settings }, { model, from, key }) => {
    if (!filesOf(model).every(address => isOwnFile(settings, address)))
      return refuse('请重新上传图片或视频')
    if (!await maySharePlans(db, me.id, model.link_plan_ids ?? []))
      return refuse('添加的计划已失效，请重新选择')
    if (await isTooFast({ db, me }, 'post'))
      return tooFast
    if (model.id > 0) {
      const changed = await changePost(db, me.id, model, { from, key })
      // 'overtaken' is a truthy string, so it must be compared before the plain truth test, or it
      // would be sent back as a success.
      return changed === 'overtaken' ? overtaken : changed ? ok(changed, '修改成功') : gone
    }
    // An incomplete model gives false without reaching savePost, and a falsy result of savePost
    // ends in the same refusal.
    const id = isWhole(wholePost, model) && await savePost(db, me.id, model, key)
    if (!id)
      return incomplete
    // Its answer was lost, and he has deleted it since: what he has of it on his phone stays there.
    return await postAllowed(db, id, isPostAuthor(me.id)) ? ok(id, '发布成功') : refuse('这篇笔记发布过，已被你删除。修改后可以重新发布')
  }),
  'square/Publish deleteData': signedIn(async ({ db, me }, { id }) => await removePost(db, me.id, id) ? ok(true, '删除成功') : gone),

  'square/View addLog': signedIn(async ({ db }, { square_id }) => {
    await countView(db, square_id)
    return ok(true)
  }),
  'square/Tag getSendTag': async ({ db }) => ok((await currentTopics(db)).map(name => ({ name }))),
}
