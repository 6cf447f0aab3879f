import type { Article, ArticleEntry, Booklet } from '@contract/records/article'
import type { Database } from './database'
import { and, eq, gt, ilike, lt, max, min, sql } from 'drizzle-orm'
import { articles, books } from './schema/city'
import { containing } from './search'

/** A whole book, as some pages ask for the first page alone. */
const PAGE = 100

export function listArticles(db: Database, book: string, { page = 1, search = '' }: { page?: number, search?: string }): Promise<ArticleEntry[]> {
  return db.select({ id: articles.id, name: articles.name }).from(articles).where(and(eq(articles.book, book), ilike(articles.name, containing(search)))).orderBy(articles.id).limit(PAGE).offset((page - 1) * PAGE)
}

/** An article with the way to its neighbours in the book. */
export async function readArticle(db: Database, id: number): Promise<Article & { book: string } | undefined> {
  const [article] = await db.select().from(articles).where(eq(articles.id, id))
  if (!article)
    return undefined
  const { book, name, image, content } = article
  const sameBook = eq(articles.book, book)
  const [[before], [after]] = await Promise.all([
    db.select({ id: max(articles.id) }).from(articles).where(and(sameBook, lt(articles.id, id))),
    db.select({ id: min(articles.id) }).from(articles).where(and(sameBook, gt(articles.id, id))),
  ])
  return { book, name, image, content, upId: before?.id ?? 0, nextId: after?.id ?? 0 }
}

/** Opens a city's booklet and counts that. */
export async function openBooklet(db: Database, code: string): Promise<Booklet | undefined> {
  const [book] = await db.update(books).set({ views: sql`${books.views} + 1` }).where(eq(books.code, code)).returning()
  return book && { name: book.name, note: book.note, images: book.image, views: book.views, book_count: await db.$count(articles, eq(articles.book, code)) }
}

const ANSWERS = 10

/** What a reader without formats sees of a markdown text. */
const plain = (markdown: string) => markdown.replace(/!\[[^\]]*\]\([^)]*\)/g, '').replace(/\[([^\]]*)\]\([^)]*\)/g, '$1').replace(/^#+ |[*`]/gm, '').replace(/\n{3,}/g, '\n\n').trim()

/** A book's articles as questions with their plain answers. */
export async function listAnswers(db: Database, book: string, page = 1) {
  const own = eq(articles.book, book)
  const [rows, count] = await Promise.all([
    db.select({ title: articles.name, content: articles.content }).from(articles).where(own).orderBy(articles.id).limit(ANSWERS).offset((page - 1) * ANSWERS),
    db.$count(articles, own),
  ])
  return { data: rows.map(({ title, content }) => ({ title, content: plain(content) })), last_page: Math.max(1, Math.ceil(count / ANSWERS)) }
}
