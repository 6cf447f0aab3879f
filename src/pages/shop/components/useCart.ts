/*
 * Keeps what is collected on a product's page as lines, one for each goods_sku_ids. Changes go
 * through setCount or clear, and the sum, the number of pieces and the list for the order are
 * computed from the lines, so they can't drift apart.
 */
import type { SkuPrice, WantedGoods } from '@contract/records/shop'
import { computed, ref } from 'vue'

export interface CartLine { goodsInfo: SkuPrice, number: number }

/** What the user has collected on a product's page. It ends with the page. */
export function useCart() {
  const lines = ref<CartLine[]>([])
  const lineOf = ({ goods_sku_ids }: SkuPrice) => lines.value.find(line => line.goodsInfo.goods_sku_ids === goods_sku_ids)

  // Sets the count, it doesn't add to it. Zero or less takes the line out, and an existing line
  // stops at the stock: with 2 in stock, 3 becomes 2.
  function setCount(kind: SkuPrice, count: number) {
    const line = lineOf(kind)
    if (line && count > 0)
      line.number = Math.min(count, kind.stock)
    else if (line)
      lines.value = lines.value.filter(other => other !== line)
    else if (count > 0)
      lines.value.push({ goodsInfo: { ...kind }, number: count })
  }

  /** Counted in cents, so that nothing gets lost between them. */
  const payPrice = computed(() => (lines.value.reduce((sum, { goodsInfo, number }) => sum + Math.round(goodsInfo.price * 100) * number, 0) / 100).toFixed(2))
  const count = computed(() => lines.value.reduce((sum, { number }) => sum + number, 0))
  const goodsList = computed<WantedGoods[]>(() => lines.value.map(({ goodsInfo, number }) => ({
    goods_id: goodsInfo.goods_id,
    sku_price_id: goodsInfo.id,
    goods_price: goodsInfo.price,
    goods_num: number,
  })))

  return {
    lines,
    count,
    payPrice,
    goodsList,
    countOf: (kind: SkuPrice) => lineOf(kind)?.number ?? 0,
    setCount,
    clear: () => { lines.value = [] },
  }
}
