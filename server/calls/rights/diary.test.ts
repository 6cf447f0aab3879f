import { diaryPosts } from '../../data/schema/diary'
import { author, everybody, testRights } from './frame'
import { plan, thing } from './things'

const diaryPost = thing(async (db, { author }) => {
  const [added] = await db.insert(diaryPosts).values({ planId: await plan(), userId: author, title: '雾' }).returning()
  return added!.id
})

testRights({
  'plan/Comment getList': { who: everybody, needs: [diaryPost], fields: { plan_id: plan } },
  'plan/Comment getCommentCount': { who: everybody, needs: [diaryPost], fields: { plan_id: plan } },
  'plan/Comment getPlayInfo': { who: everybody, fields: { plan_id: plan } },
  'plan/Comment deleteData': { who: author, fields: { id: diaryPost } },
})
