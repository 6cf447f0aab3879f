// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { computed, defineComponent, h, ref } from 'vue'
import { TextField } from '@/kit'
import { useFields } from './useFields'

// Two checks of form input: changes made in one tick must build on each other, and a text field
// that cleans its input must keep the caret in place.
it('keeps both of two changes made in the same moment', async () => {
  const stored = ref({ from: '杭州', to: '苏州', note: '' })
  const Form = defineComponent({
    props: { modelValue: { type: Object, required: true } },
    emits: ['update:modelValue'],
    setup(props, { emit }) {
      const model = computed({ get: () => props.modelValue, set: next => emit('update:modelValue', next) })
      const { value, change } = useFields(model)
      return () => h('button', { onClick: () => {
        const { from, to } = value.value
        // The parent hasn't rendered again between the two calls, so the prop still holds the old
        // values; a second change built on it alone would bring back `from: '杭州'`.
        change({ from: to })
        change({ to: from })
      } })
    },
  })
  const form = mount(() => h(Form, { 'modelValue': stored.value, 'onUpdate:modelValue': (next: typeof stored.value) => { stored.value = next } }))
  await form.find('button').trigger('click')
  expect(stored.value).toEqual({ from: '苏州', to: '杭州', note: '' })
})

it('leaves the caret where a letter was typed or refused', async () => {
  const typed = ref('1234')
  const field = mount(() => h(TextField, { 'modelValue': typed.value, 'clean': (text: string) => text.replace(/\D/g, ''), 'onUpdate:modelValue': (next: unknown) => { typed.value = String(next) } }), { attachTo: document.body })
  const input = field.find('input').element
  // A 7 typed after 12 leaves the caret at 3. The refused x moves it from 4 back to 3, and as the
  // cleaned text equals the stored one, no changed model makes the field render again.
  for (const [text, caret, kept, left] of [['12734', 3, '12734', 3], ['127x34', 4, '12734', 3]] as const) {
    input.value = text
    input.setSelectionRange(caret, caret)
    await field.find('input').trigger('input')
    expect([typed.value, input.value, input.selectionStart]).toEqual([kept, kept, left])
  }
})
