import { ref, watch } from 'vue'
import { storage } from '@/kit'
import { form } from '@/utils/core/fun'

/** What a signed-out reader typed: the way to the login and back makes a new page. */
const typed = { what: '', password: '' }

/** A password of digits for something; `keep` it for the way back from the login that its call will lead to. */
export function usePassword(what: string) {
  const password = ref(typed.what === what ? typed.password : '')
  Object.assign(typed, { what: '', password: '' })
  watch(password, (text) => {
    password.value = form.numberRegular(text)
  })

  function keep() {
    if (!storage.get('token'))
      Object.assign(typed, { what, password: password.value })
  }

  return { password, keep }
}
