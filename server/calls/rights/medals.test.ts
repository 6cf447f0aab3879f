import { everybody, testRights } from './frame'
import { authorId } from './things'

testRights({
  'user/Common getUserMedal': { who: everybody, fields: { user_id: authorId } },
})
