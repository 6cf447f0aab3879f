import type { Settings } from '../settings'
import sharp from 'sharp'
import { uploadAt } from '../uploads/folder'
import { readUpload } from '../uploads/readUpload'
import { drawnFile } from './drawings'

const LARGEST = 30 * 1024 * 1024

/** How wide and high a picture is that this system drew or stored; undefined for any other. */
export async function sizeOf(settings: Settings, address: string): Promise<{ width: number, height: number } | undefined> {
  try {
    const file = uploadAt(settings, address) ?? drawnFile(address) ?? await readUpload(settings, address, LARGEST)
    return file ? (await sharp(file).metadata()).autoOrient : undefined
  }
  catch {
    return undefined
  }
}
