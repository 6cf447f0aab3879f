import type { Specialty } from '@contract/calls/city'
import type { StoreRecord } from '@contract/records/store'
import type { FoodReference } from './foodReference'
import { back, choose, storage, usePage } from '@/kit'

/** Hands dishes and stores to the food list that asked for them, `pages` below: one, or in batch mode as many as the user likes. */
export function useFoodPick(pages: number, cityCode: () => string) {
  const batch = Boolean(usePage().query.batch)

  async function take(picked: FoodReference) {
    storage.set('foodPicked', batch ? [...storage.get('foodPicked') || [], picked] : [picked])
    if (!batch || await choose({ title: '添加成功', content: '是否继续添加？', choices: ['继续添加', '结束添加'] }) === 1)
      await back(pages)
  }

  return {
    batch,
    picker: {
      addFood: (food: Specialty) => take({ type: 'food', value: { ...food, cityCode: cityCode() } }),
      addStore: (store: StoreRecord) => take({ type: 'store', value: store }),
    },
  }
}
