// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import PellanWaterfall from './pellan-waterfall.vue'

const rows = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, index) => ({ id: from + index }))

function columnsWith(props: object) {
  const columns = mount(PellanWaterfall as any, { props: { infoHeight: 81, ...props }, slots: { data: ({ waterfallItem }: any) => waterfallItem.id } })
  const shown = () => columns.findAll('.column').map(column => column.findAll('.box').map(box => Number(box.text())))
  return { columns, shown, exposed: columns.vm as unknown as { clear: () => void, waterfallList: { height: number }[] } }
}

it('gives each card to the shortest column, the first of equals', async () => {
  // Picture heights 300, 450, 350.
  vi.spyOn(Math, 'random').mockReturnValueOnce(0).mockReturnValueOnce(0.2).mockReturnValueOnce(0.6)
  const { shown, exposed } = columnsWith({ value: rows(1, 3) })
  expect(shown()).toEqual([[1, 3], [2]])
  expect(exposed.waterfallList.map(({ height }) => height)).toEqual([888, 569])
})

it('places what a list has grown by, and starts afresh only when it is cleared', async () => {
  const { columns, shown, exposed } = columnsWith({ value: rows(1, 10) })
  const ids = () => shown().flat().sort((a, b) => a - b)
  await columns.setProps({ value: rows(1, 16) })
  expect(ids()).toEqual(rows(1, 16).map(({ id }) => id))
  await columns.setProps({ value: [] })
  expect(ids()).toHaveLength(16)
  exposed.clear()
  await columns.setProps({ value: rows(20, 21) })
  expect(shown()).toEqual([[20], [21]])
})

it.each([[1, 2], [3, 3], [7, 5]])('asked for %i columns it makes %i', (columnsNumber, count) => {
  expect(columnsWith({ value: [], columnsNumber }).shown()).toHaveLength(count)
})
