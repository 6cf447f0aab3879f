import type { Component } from 'vue'
import { nextTick, shallowRef } from 'vue'
import { toast } from '@/kit'

/** A part of a page that is fetched with its first use. The page draws `view` once it is there, with `hold` as its `ref`. */
export function useOnDemand<View extends Component & (new (...given: any) => unknown)>(load: () => Promise<{ default: View }>) {
  const view = shallowRef<View>()
  const part = shallowRef<InstanceType<View>>()
  const hold = (found: unknown) => { part.value = (found ?? undefined) as InstanceType<View> | undefined }

  async function use(run: (part: InstanceType<View>) => unknown) {
    const found = view.value ?? (await load().catch(() => undefined))?.default
    if (!found)
      return toast('网络异常')
    view.value = found
    await nextTick()
    return part.value && run(part.value)
  }

  return { view, part, hold, use }
}
