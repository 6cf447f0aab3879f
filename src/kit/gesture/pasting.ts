import { toast } from '../dialogs'

/** A browser cuts what is pasted into a field to the field's length, without a word. */
export function tellWhatIsCut() {
  document.addEventListener('paste', ({ target, clipboardData, defaultPrevented }) => {
    if (defaultPrevented || !(target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement) || target.maxLength < 0)
      return
    const { value, maxLength, selectionStart, selectionEnd } = target
    const pasted = clipboardData?.getData('text').replaceAll('\r\n', '\n') ?? ''
    const left = pasted.length - (maxLength - value.length + (selectionEnd ?? 0) - (selectionStart ?? 0))
    if (left > 0)
      toast(`最多${maxLength}字，末尾${Math.min(left, pasted.length)}字没有贴上`, 'none', 3000)
  })
}
