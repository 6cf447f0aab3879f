import { onScopeDispose } from 'vue'
import { choose, usePage } from '@/kit'

/** Nobody leaves what isn't saved without being asked. */
export function useAskToSave({ content, isUnsaved, save, drop }: {
  content: string
  isUnsaved: () => boolean
  /** Answers whether he may go. */
  save: () => Promise<boolean>
  drop?: () => unknown
}) {
  const page = usePage()
  let saving: Promise<boolean> | undefined

  async function mayLeave(): Promise<boolean> {
    if (!isUnsaved())
      return true
    // Who goes back once more while it is saved may give that up, as long as it takes.
    const choice = await choose({ content, choices: ['不保存', '保存'], danger: ['不保存'], until: saving })
    if (choice === 0)
      await drop?.()
    if (choice === 1)
      void saveAndLeave()
    return choice === 0
  }

  /** Apart from the navigation that asked, which would hold up a login that the save needs. */
  async function saveAndLeave() {
    const own = saving = save()
    const isSaved = await own
    if (saving === own)
      saving = undefined
    if (isSaved)
      await page.leave()
  }

  onScopeDispose(page.holdBack(mayLeave))
}
