/*
 * Gives testRights the calls on a post: reading, editing, liking and collecting it, and the lists
 * that come of that. The marks are made beforehand by two different people, because some lists
 * tell who marked a post and others what a person has marked.
 */
import { blankPost } from '@contract/records/post'
import { markPost } from '../../data/marks'
import { author, everybody, testRights, users } from '../../testing/rights/frame'
import { authorId, post, thing } from '../../testing/rights/things'

/**
 * The author's own like, for square/Like getLog, which is asked by user and not by post.
 */
const liked = thing(async (db, { author }) => markPost(db, author, await post(), 'like', true))
const collected = thing(async (db, { author }) => markPost(db, author, await post(), 'collect', true))
/**
 * The friend marks the author's post both ways, so that the lists of who liked and who collected
 * it show somebody other than the author who asks.
 */
const marked = thing(async (db, { friend }) => {
  await markPost(db, friend, await post(), 'like', true)
  await markPost(db, friend, await post(), 'collect', true)
})

// In the square/Publish addData row the blank post is spread first, so that the id, title and
// images written after it win.
testRights({
  'square/Topic getRecommend': { who: everybody, needs: [post], fields: { user_id: authorId } },
  'square/Topic getTipMe': { who: [], fields: { user_id: authorId } },
  'square/Topic search': { who: everybody, needs: [post], fields: { user_id: authorId } },
  // One's own, whoever is named.
  'square/Publish getList': { who: author, needs: [post], fields: { user_id: authorId } },
  'square/Publish getUserList': { who: everybody, needs: [post], fields: { user_id: authorId } },

  'square/Publish getInfo': { who: everybody, fields: { id: post } },
  'square/Publish addData': { who: author, fields: { model: { ...blankPost('image'), id: post, title: '改了', images: ['/pictures/place/1.svg'] } } },
  'square/Publish deleteData': { who: author, fields: { id: post } },
  'square/View addLog': { who: users, apart: ['blocked'], fields: { square_id: post } },
  'square/Like getLikeList': { who: author, needs: [marked], fields: { id: post } },
  'square/Collect geCollectList': { who: author, needs: [marked], fields: { id: post } },

  'square/Like like': { who: users, fields: { pid: post, group: 'square', type: 1 } },
  'square/Like getLog': { who: author, needs: [liked], fields: { user_id: authorId } },
  'square/Collect edit': { who: users, fields: { square_id: post, type: 1 } },
  'square/Collect getLog': { who: author, needs: [collected], fields: { user_id: authorId } },
})
