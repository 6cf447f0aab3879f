export interface ArticleEntry { id: number, name: string }

/** An article of the help, or a chapter of a city's booklet. */
export interface Article {
  name: string
  /** May be empty. */
  image: string
  /** Markdown. */
  content: string
  /** The one before, 0 for the first. */
  upId: number
  /** The one after, 0 for the last. */
  nextId: number
}

/** A city's booklet of tips. */
export interface Booklet {
  name: string
  note: string
  images: string
  views: number
  book_count: number
}
