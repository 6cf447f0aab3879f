import { spawnSync } from 'node:child_process'
import { readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import process from 'node:process'

/** When a process was started, in whatever words the system has for it; empty when nobody can tell. */
function startOf(pid: number): string {
  try {
    // After the name, which may hold anything, the 20th word counts from the start of the machine.
    return readFileSync(`/proc/${pid}/stat`, 'utf8').split(') ').at(-1)!.split(' ')[19]!
  }
  catch {
    const { stdout } = spawnSync('ps', ['-o', 'lstart=', '-p', String(pid)], { encoding: 'utf8' })
    return stdout?.trim().replaceAll(/\s+/g, '-') ?? ''
  }
}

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
  const own = `${process.pid} ${startOf(process.pid)}`
  try {
    writeFileSync(file, own, { flag: 'wx' })
  }
  catch {
    const [pid, start = ''] = readFileSync(file, 'utf8').split(' ')
    const holder = Number(pid)
    // After a crash, another program may have the number by now.
    const isHeld = holder && holder !== process.pid && isRunning(holder) && (!start || start === startOf(holder))
    if (isHeld)
      throw new Error(`${folder} is in use by process ${holder}. Stop it first, or set DATA_DIR to another folder.`)
    writeFileSync(file, own)
  }
  return () => rmSync(file, { force: true })
}
