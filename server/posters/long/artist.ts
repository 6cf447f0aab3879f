import type { Buffer } from 'node:buffer'
import type { LongPlan } from './pages'
import { writeFile } from 'node:fs/promises'
import process from 'node:process'
import { readContent } from '@contract/records/plan'
import { openGallery } from '../../pictures/gallery'
import { settings } from '../../settings'
import { drawLong } from './draw'

/** What the process that draws is asked for. The picture goes to `path`: a message of its size would hold up whoever gets it. */
export interface Job { dataFolder: string, plan: Omit<LongPlan, 'days'>, content: Buffer, path: string }
export interface Drawn { path: string, fault?: string }

process.on('message', ({ dataFolder, plan, content, path }: Job) => {
  async function draw() {
    const { list: days } = readContent(JSON.parse(content.toString()))
    await writeFile(path, await drawLong({ ...plan, days }, openGallery({ ...settings, dataFolder })))
  }
  const answer = (drawn: Drawn) => process.send!(drawn)
  draw().then(() => answer({ path }), error => answer({ path, fault: String(error) }))
})
process.on('disconnect', () => process.exit())
