import type { bringTogether } from './bringTogether'
import { toast } from '@/kit'

/** Few plans are changed by two people at once: what merges them is fetched for those alone. Without it, nothing is given up on either side. */
export const whenBothChanged: typeof bringTogether = async (...given) => {
  const part = await import('./bringTogether').catch(() => undefined)
  return part ? part.bringTogether(...given) : void toast('网络异常')
}
