import type { bringTogether } from './bringTogether'
import { toast } from '@/kit'

/**
 * Few plans are changed by two people at once: what merges them is fetched for those alone. Without it, nothing is given up
 * on either side. It may be long on its way, and asks for both versions once it is there: people write on meanwhile.
 */
export async function whenBothChanged(versions: Parameters<typeof bringTogether>[0]) {
  const part = await import('./bringTogether').catch(() => undefined)
  return part ? part.bringTogether(versions) : void toast('网络异常')
}
