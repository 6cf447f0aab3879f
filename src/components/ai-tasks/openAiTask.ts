import type { AiTask } from '@contract/calls/ai'
import { alert, push, toast } from '@/kit'
import { api } from '@/utils/core/fun'

const pages: Partial<Record<string, string>> = {
  '行程规划': 'foundPlan',
  '文本识别2.0': 'foundPlan',
  '小红书识别': 'foundPlan',
  '文本识别': 'foundJourney',
}

/** Opens what came of a task; one that still ran when the list was loaded may be done by now. */
export async function openAiTask({ id, group, status }: AiTask): Promise<unknown> {
  const page = pages[group]
  if (!page)
    return toast('当前版本过低无法识别内容')
  if (status === 1)
    return push(`/pages/travels/ai/${page}?id=${id}`)
  if (status !== 0)
    return
  const reply = await api.loginPost('ai/Journey', 'getLogInfo', { id })
  if (reply.code !== 1)
    return
  if (reply.data.status === 0)
    return alert({ title: '任务还在进行中，请稍后重试', content: '' })
  return openAiTask(reply.data)
}
