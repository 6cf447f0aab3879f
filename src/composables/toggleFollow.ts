import { confirm, toast } from '@/kit'
import { api } from '@/utils/core/fun'

/** Follows a user, or asks and ends it; answers whether he is followed now, nothing when all stays as it was. */
export async function toggleFollow({ id, is_follow }: { id: number, is_follow: unknown }): Promise<boolean | undefined> {
  if (is_follow && !await confirm({ title: '', content: '确认不再追踪？', confirmText: '确认' }))
    return undefined
  const reply = await api.loginPost('friend/Follow', 'editFollow', { to_user_id: id, type: is_follow ? 0 : 1 }, true)
  if (reply.code !== 1)
    return undefined
  toast(reply.msg)
  return reply.data
}
