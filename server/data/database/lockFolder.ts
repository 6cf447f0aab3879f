import { readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import process from 'node:process'

function isRunning(pid: number) {
  try {
    return process.kill(pid, 0)
  }
  catch (error) {
    return (error as NodeJS.ErrnoException).code === 'EPERM'
  }
}

/** The embedded database breaks when two processes write to its folder: one holds it at a time. */
export function lockFolder(folder: string): () => void {
  const file = join(folder, 'lock')
  try {
    writeFileSync(file, String(process.pid), { flag: 'wx' })
  }
  catch {
    const holder = Number(readFileSync(file, 'utf8'))
    if (holder && holder !== process.pid && isRunning(holder))
      throw new Error(`${folder} is in use by process ${holder}. Stop it first, or set DATA_DIR to another folder.`)
    writeFileSync(file, String(process.pid))
  }
  return () => rmSync(file, { force: true })
}
