/*
 * Calls that read a city's tips: the booklet by city code, its articles page by page, one article
 * by id.
 */
import type { Article, ArticleEntry, Booklet } from '../../records/article'
import { z } from 'zod'
import { call, id, page, search } from '../../call'

/**
 * A number is turned into text before the length check: 4401 passes as "4401".
 */
const code = z.coerce.string().max(20)

/** A city's booklet of tips. */
export const mapBookCalls = {
  'map/Book getCityInfo': call({ code }).answers<Booklet>(),
  'map/Book getCityBookList': call({ code, page, search }).answers<ArticleEntry[]>(),
  'map/Book getBookInfo': call({ id }).answers<Article & { city_code: string }>(),
}
