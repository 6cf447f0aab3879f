import type { Ref } from 'vue'
import { computed, shallowRef, watch } from 'vue'

/**
 * A record that a form changes field by field. Its value is current at once, while a model still answers
 * its old one until the parent has drawn again: a second change in the same moment would undo the first.
 */
export function useFields<Fields extends object>(model: Ref<Fields>) {
  const current = shallowRef<Fields>(model.value)
  watch(model, (given) => { current.value = given }, { flush: 'sync' })

  const value = computed<Fields>({
    get: () => current.value,
    set(next) {
      current.value = next
      model.value = next
    },
  })
  const change = (fields: Partial<Fields>) => { value.value = { ...value.value, ...fields } }

  return { value, change }
}
