import type { Component } from 'vue'
import { nextTick, shallowRef } from 'vue'
import { renew, toast, usePage } from '@/kit'

/** A part of a page that is fetched with its first use. The page draws `view` once it is there, with `hold` as its `ref`. */
export function useOnDemand<View extends Component & (new (...given: any) => unknown)>(load: () => Promise<{ default: View }>) {
  const { visible } = usePage()
  const view = shallowRef<View>()
  const part = shallowRef<InstanceType<View>>()
  const hold = (found: unknown) => { part.value = (found ?? undefined) as InstanceType<View> | undefined }

  async function use(run: (part: InstanceType<View>) => unknown = () => {}) {
    const found = view.value ?? (await load().catch(() => undefined))?.default
    if (!found)
      return void (await renew() || toast('网络异常'))
    view.value = found
    await nextTick()
    // Who has gone on to another page meanwhile isn't called back.
    return part.value && visible.value ? run(part.value) : undefined
  }

  return { view, part, hold, use }
}
