import { onLoad, push, switchTab } from '@/kit'
import { api } from '@/utils/core/fun'
import { useLater } from './useLater'

/** Tabs are switched to, other pages are opened. */
export const openPath = async (path: string) => path !== '' && (await switchTab(path) || push(path))

/** A page that was opened by a scanned or shared code leads on to what the code stands for. */
export function useScene() {
  const openSoon = useLater(openPath, 1000)

  onLoad(async ({ scene }) => {
    if (!scene || scene === '0')
      return
    const reply = await api.post('Wxcode', 'sceneToPath', { scene: String(scene) })
    if (reply.code === 1)
      openSoon(`/${reply.data}`)
  })
}
