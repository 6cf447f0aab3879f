// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { createApp, effectScope, ref } from 'vue'
import { back, pages, push, setTransport, storage, topPage } from '@/kit'
import { pageKey } from '@/kit/pages/page'
import { startWith } from '@/utils/core/fun/testing'
import { useKept } from './useKept'

/** The form of the page on top, as its view makes it. */
function openForm(name = 'diary') {
  const scope = effectScope()
  const text = ref('')
  const form = createApp({}).provide(pageKey, topPage.value!).runWithContext(() => scope.run(() => ({
    ...useKept(name, { written: () => text.value || undefined, restore: (kept) => { text.value = kept }, question: '离开吗？' }),
  })))!
  return { ...form, text, close: () => scope.stop() }
}

async function written(name?: string) {
  const form = openForm(name)
  await flushPromises()
  form.close()
  return form.text.value
}

beforeEach(async () => {
  await startWith('/pages/index/index', {})
  setTransport(async () => undefined)
  storage.set('token', 'mine')
  storage.set('keptFor', 1)
  await push('/pages/travels/info')
})

it('what stands in a form is there again, for its writer, until it is sent', async () => {
  const form = openForm()
  await flushPromises()
  form.text.value = '湖边的早晨'
  // The phone closes the app without a word.
  await flushPromises()
  dispatchEvent(new Event('pagehide'))
  expect([await written(), await written('other')]).toEqual(['湖边的早晨', ''])
  form.close()
  // Its session may have ended: the form opens below the login.
  storage.remove('token')
  expect(await written()).toBe('湖边的早晨')
  storage.set('token', 'mine')
  storage.set('keptFor', 2)
  expect(await written()).toBe('')
  storage.set('keptFor', 1)
  const again = openForm()
  await flushPromises()
  again.drop()
  again.close()
  expect(await written()).toBe('')
})

it('who leaves it is asked first, and what he leaves is gone', async () => {
  const form = openForm()
  await flushPromises()
  form.text.value = '湖边'
  await flushPromises()
  const answer = async (word: string) => {
    const leaving = back()
    await vi.waitFor(() => expect(document.querySelector('#dialogs')?.textContent).toContain('离开吗？'))
    ;[...document.querySelectorAll<HTMLElement>('#dialogs button')].findLast(button => button.textContent?.trim() === word)!.click()
    const left = await leaving
    await vi.waitFor(() => expect(document.querySelector('#dialogs')?.textContent).not.toContain('离开吗？'))
    return left
  }
  expect([await answer('取消'), pages()]).toMatchObject([false, { length: 2 }])
  expect([await answer('离开'), pages()]).toMatchObject([true, { length: 1 }])
  form.close()
  await push('/pages/travels/info')
  expect(await written()).toBe('')
})
