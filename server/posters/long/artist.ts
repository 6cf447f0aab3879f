import type { Buffer } from 'node:buffer'
import type { LongPlan } from './pages'
import { writeFile } from 'node:fs/promises'
import { readContent } from '@contract/records/plan'
import { workBeside } from '../../beside'
import { openGallery } from '../../pictures/gallery'
import { settings } from '../../settings'
import { drawLong } from './draw'

/** The picture goes to `path`: a message of its size would hold up whoever gets it. */
export interface Job { dataFolder: string, plan: Omit<LongPlan, 'days'>, content: Buffer, path: string }

workBeside(async ({ dataFolder, plan, content, path }: Job) => {
  const { list: days } = readContent(JSON.parse(content.toString()))
  await writeFile(path, await drawLong({ ...plan, days }, openGallery({ ...settings, dataFolder })))
})
