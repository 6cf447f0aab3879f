/*
 * Keeps copies of web pictures in two steps: the file goes into the store first, and only then
 * does the database remember its address, so a failed write leaves no record.
 */
import type { Database } from '../data/database'
import type { PictureShelf } from '../services/pictureLookup'
import type { Settings } from '../settings'
import { extname } from 'node:path'
import { newObjectKey } from '../data/access/uploadKeys'
import { copyOf, rememberCopy } from '../data/places/foundPictures'
import { keepFile } from './keepFile'

/** The own store, as the place for pictures that were found on the web. */
export function pictureShelf({ db, settings }: { db: Database, settings: Settings }): PictureShelf {
  return {
    copyOf: webImage => copyOf(db, webImage),
    async keep(webImage, file, credit) {
      const suffix = extname(new URL(webImage).pathname).toLowerCase()
      // The failure is logged and becomes undefined; errors from rememberCopy still reach the
      // caller.
      const ownImage = await keepFile(settings, newObjectKey(suffix), file).catch(error => console.error(error.message))
      if (!ownImage)
        return undefined
      await rememberCopy(db, { webImage, ownImage, credit })
      return ownImage
    },
  }
}
