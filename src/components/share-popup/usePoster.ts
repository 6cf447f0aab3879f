import { computed, reactive, ref, watch } from 'vue'

/** A poster that the page fetches for what is shared: the one of the thing shared before doesn't count. */
export function usePoster(image: () => string | undefined, sharedId: () => unknown) {
  const wanted = ref(false)
  const arrivedFor = ref(sharedId())
  watch(image, () => {
    arrivedFor.value = sharedId()
  })
  const url = computed(() => arrivedFor.value === undefined || arrivedFor.value === sharedId() ? image() : '')
  return reactive({ wanted, url })
}
