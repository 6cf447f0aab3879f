import { expect, it, onTestFinished, vi } from 'vitest'
import { openTable } from './database'

/** A browser's database whose transactions complete, whatever became of their request. */
function completing(request: { result?: string, error: Error | null }) {
  const transaction = { objectStore: () => ({ put: () => request }), commit: () => setTimeout(() => transaction.oncomplete()), oncomplete: () => {} }
  const opening = { result: { transaction: () => transaction }, onsuccess: () => {} }
  return {
    open() {
      setTimeout(() => opening.onsuccess())
      return opening
    },
  }
}

it.each([
  ['what was written counts as stored', { result: 'a', error: null }, { result: 'a' }],
  ['what a private tab refused does not', { error: new Error('no files here') }, undefined],
])('%s', async (_, request, answer) => {
  vi.stubGlobal('indexedDB', completing(request))
  onTestFinished(() => void vi.unstubAllGlobals())
  expect(await openTable('files')(table => table.put('file', 'a'))).toEqual(answer)
})
