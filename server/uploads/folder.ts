import type { Settings } from '../settings'
import { join, resolve } from 'node:path'

type Place = Pick<Settings, 'dataFolder'>

export const uploadFolder = ({ dataFolder }: Place) => resolve(dataFolder, 'store')

/** The file behind an address of our own store; undefined for anything else that an address can say. */
export function uploadAt(place: Place, pathname: string): string | undefined {
  const key = /^\/store\/(\d{6}\/\w+\.\w+)$/.exec(pathname)?.[1]
  return key && join(uploadFolder(place), key)
}
