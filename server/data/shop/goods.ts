/*
 * Reads a product with its kinds for the product page, and finds the product with the lowest id as
 * a starting point. Reading a product also counts as a view of it.
 */
import type { GoodsRecord } from '@contract/records/shop'
import type { Database } from '../database'
import { asc, eq, sql } from 'drizzle-orm'
import { cityOf } from '../../services/gazetteer/cities'
import { goods, goodsKinds } from '../schema/shop'

/** A product as its page shows it. `hasMerchant`: somebody sends out the goods that came with the app. */
export async function readGoods(db: Database, id: number, hasMerchant: boolean): Promise<GoodsRecord | undefined> {
  // Counting in the database loses no view when several come at once. The returned row already
  // includes this one, and an unknown id returns no row.
  const [row] = await db.update(goods).set({ views: sql`${goods.views} + 1` }).where(eq(goods.id, id)).returning()
  if (!row)
    return undefined
  const kinds = await db.select().from(goodsKinds).where(eq(goodsKinds.goodsId, id)).orderBy(goodsKinds.id)
  // Sales and stock are sums over the kinds, 0 without any. Prices go from cents to yuan, 1990 to
  // 19.9. A kind with no stock can still be 'up'.
  return {
    title: row.title,
    subtitle: row.subtitle,
    image: row.image,
    images: row.images,
    video_file: row.videoFile,
    content: row.content,
    params: row.params,
    service: row.service.map(name => ({ name })),
    sales: kinds.reduce((sum, { sales }) => sum + sales, 0),
    show_sales: 0,
    views: row.views,
    stock: kinds.reduce((sum, { stock }) => sum + stock, 0),
    city_info: row.cityCode ? { city_name: cityOf(row.cityCode).name } : undefined,
    sku_price: kinds.map(kind => ({
      id: kind.id,
      goods_id: id,
      goods_sku_ids: String(kind.id),
      goods_sku_text: kind.name,
      image: kind.image,
      price: kind.cents / 100,
      stock: kind.stock,
      sales: kind.sales,
      note: kind.note,
      status: kind.isOffered && (hasMerchant || !row.isSample) ? 'up' : 'down',
    })),
  }
}

/** With which one may begin to look around. */
export async function firstGoods(db: Database): Promise<number> {
  const [first] = await db.select({ id: goods.id }).from(goods).orderBy(asc(goods.id)).limit(1)
  // 0 stands for a shop without goods.
  return first?.id ?? 0
}
