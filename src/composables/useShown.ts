import { ref } from 'vue'

/** For overlays that their page opens through a reference, by the call or by the field: expose both. */
export function useShown() {
  const isShow = ref(false)
  return { isShow, controlShow: (show: boolean) => { isShow.value = show } }
}
