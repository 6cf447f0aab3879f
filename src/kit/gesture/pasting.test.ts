// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { shown } from '../dialogs/state'
import { tellWhatIsCut } from './pasting'

it('whoever pastes more than a field holds is told how much is missing', () => {
  tellWhatIsCut()
  document.body.innerHTML = '<textarea maxlength="5">三天</textarea><input value="">'
  const [area, line] = [document.querySelector('textarea')!, document.querySelector('input')!]
  // One of the two characters is selected and would be replaced, so there is room for 5 - 2 + 1 =
  // 4.
  area.setSelectionRange(1, 2)
  function paste(field: Element, text: string) {
    shown.toast = undefined
    const clipboardData = new DataTransfer()
    clipboardData.setData('text', text)
    field.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
    return shown.toast as { text: string } | undefined
  }
  // The line break counts as one character, so these are 4 and just fit.
  expect(paste(area, '西湖\r\n灵')).toBeUndefined()
  // 6 characters for 4 places leave 2 out.
  expect(paste(area, '西湖、灵隐寺')?.text).toBe('最多5字，末尾2字没有贴上')
  expect(paste(line, '西湖、灵隐寺')).toBeUndefined()
  // Its page makes a list of it.
  area.addEventListener('paste', event => event.preventDefault())
  // The field's own listener runs before the one on document, which then finds the paste prevented
  // and keeps quiet.
  expect(paste(area, '西湖、灵隐寺')).toBeUndefined()
})
