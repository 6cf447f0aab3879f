// @vitest-environment happy-dom
import { mountPage } from '@tests/mountPage'
import { expect, it, onTestFinished } from 'vitest'
import { h } from 'vue'
import { back, push } from '@/kit'
import { onChange, tellChange } from './useChanges'

// Covers a listening page with another, tells changes meanwhile, and checks what it hears on
// return.
it('a covered page hears later of each thing that was named, and once of all others', async () => {
  const heard: object[] = []
  const page = await mountPage('/pages/index/test', {
    view: {
      setup() {
        onChange(['likePlan', 'plan'], change => heard.push(change))
        return () => h('p')
      },
    },
  })
  onTestFinished(page.unmount)
  await push('/pages/public/richtext')
  tellChange('likePlan', { id: 1, on: true })
  tellChange('likePlan', { id: 2, on: true })
  // Replaces the first change of id 1 but keeps its place in the map, so it's heard before id 2.
  // Both `plan` changes lack an id and share one entry.
  tellChange('likePlan', { id: 1, on: false })
  tellChange('plan')
  tellChange('plan')
  tellChange('bill')
  expect(heard).toEqual([])
  await back()
  expect(heard).toEqual([{ id: 1, on: false }, { id: 2, on: true }, {}])
})
