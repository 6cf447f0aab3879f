// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { form } from '@/utils/core/fun/form'
import TextField from './TextField.vue'

it.each([
  [' ¥1,280.00 ', '1280.0'],
  ['￥ 1 280', '1280'],
  ['123456', '123456'],
  // Without its end it would be another price.
  ['1234567', '38'],
])('a price pasted as "%s" becomes %s', async (pasted, price) => {
  // Plays the parent of a v-model: what the field tells comes back as its prop.
  const field = mount(TextField, { props: { 'modelValue': 38, 'clean': form.priceCheck, 'maxlength': 6, 'onUpdate:modelValue': (modelValue: unknown) => void field.setProps({ modelValue: modelValue as string }) } })
  const input = field.get('input')
  // The browser would cut the pasted text before it is cleaned: ' ¥1,280.00 ' has 11 characters,
  // its price only 6. So the limit must not stand on the input itself.
  expect(input.attributes('maxlength')).toBeUndefined()
  await input.setValue(pasted)
  // The shown text is checked too, since a refused price must also vanish from the input, though
  // the prop stays 38.
  expect([String(field.props('modelValue')), input.element.value]).toEqual([price, price])
})
