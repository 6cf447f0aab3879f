/*
 * Serves the booklets of cities and their articles, with resolveCity turning what the app or an
 * article names into a city of the list.
 */
import type { mapBookCalls } from '@contract/calls/map/book'
import type { Handlers } from '../handler'
import { listArticles, openBooklet, readArticle } from '../../data/books'
import { resolveCity } from '../../services/gazetteer/cities'
import { ok, refuse } from '../handler'

export const mapBookHandlers: Handlers<typeof mapBookCalls> = {
  'map/Book getCityInfo': async ({ db }, { code }) => {
    const city = resolveCity(code)
    // A code that resolves to no city skips the query and gets the same refusal as a city without
    // a booklet.
    const booklet = city && await openBooklet(db, city.code)
    return booklet ? ok(booklet) : refuse('这座城市还没有锦囊')
  },
  'map/Book getCityBookList': async ({ db }, { code, ...query }) => ok(await listArticles(db, resolveCity(code)?.code ?? '', query)),
  'map/Book getBookInfo': async ({ db }, { id }) => {
    const chapter = await readArticle(db, id)
    const city = resolveCity(chapter?.book)
    // The article's book must resolve to a city as well, because the answer carries that city's
    // code.
    return chapter && city ? ok({ ...chapter, city_code: city.code }) : refuse('文章不存在')
  },
}
