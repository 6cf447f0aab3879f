import fs from 'node:fs'
import { NodeFS } from '@electric-sql/pglite/nodefs'

interface OpenFile { nfd: number, node: { mode: number } }
interface Files { stream_ops: { fsync?: (file: OpenFile) => number } }

/** "Input/output error", as the embedded database numbers it: it ends, and starts anew with all that was confirmed. */
const FAILED = 29
/** Anything else comes from a system that can't be asked for this. */
const failures = ['EIO', 'ENOSPC', 'EDQUOT', 'EROFS']

function sync({ nfd, node }: OpenFile): number {
  try {
    // Which files a folder has is no content of it.
    if ((node.mode & fs.constants.S_IFMT) === fs.constants.S_IFDIR)
      fs.fsyncSync(nfd)
    else
      fs.fdatasyncSync(nfd)
    return 0
  }
  catch (error) {
    return failures.includes((error as NodeJS.ErrnoException).code ?? '') ? FAILED : 0
  }
}

/**
 * The folder of an embedded database. By itself, that leaves it to the system when each of its files reaches the disk:
 * after a power cut, nobody could open it any more.
 */
export class LastingFiles extends NodeFS {
  override init(...[database, options]: Parameters<NodeFS['init']>): ReturnType<NodeFS['init']> {
    const keep = ({ NODEFS }: { NODEFS: Files }) => void (NODEFS.stream_ops.fsync = sync)
    return super.init(database, { ...options, preRun: [...options.preRun ?? [], keep as never] })
  }
}
