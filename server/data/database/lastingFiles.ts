import fs from 'node:fs'
import { join } from 'node:path'
import { NodeFS } from '@electric-sql/pglite/nodefs'
import { isFailure, toDisk } from '../toDisk'

interface OpenFile { nfd: number, node: { mode: number } }
interface Files { stream_ops: { fsync?: (file: OpenFile) => number } }

/** "Input/output error", as the embedded database numbers it: it ends, and starts anew with all that was confirmed. */
const FAILED = 29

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
    return isFailure(error) ? FAILED : 0
  }
}

/** By this file, the next start tells a database from an empty folder. */
const MARK = 'PG_VERSION'

/**
 * The folder of an embedded database. By itself, that leaves it to the system when each of its files reaches the disk:
 * after a power cut, nobody could open it any more.
 */
export class LastingFiles extends NodeFS {
  private readonly mark = join(this.rootDir, MARK)
  private readonly hidden = `${this.mark}.part`
  /**
   * Being made, and made again if that is broken off. Until it is whole, nobody waits for the disk: file by file, that takes
   * half a minute on some. A folder that can't be read is no empty one: this fails then.
   */
  isNew = !fs.readdirSync(this.rootDir).includes(MARK)

  override init(...[database, options]: Parameters<NodeFS['init']>): ReturnType<NodeFS['init']> {
    if (this.isNew)
      this.clear()
    const keep = ({ NODEFS }: { NODEFS: Files }) => void (NODEFS.stream_ops.fsync = file => this.isNew ? 0 : sync(file))
    return super.init(database, { ...options, preRun: [...options.preRun ?? [], keep as never] })
  }

  /** Takes away what a first start has left that was broken off. All else may be somebody's trips, damaged or just being put back. */
  private clear(): void {
    const left = fs.readdirSync(this.rootDir).map(name => join(this.rootDir, name))
    if (left.length && !left.includes(this.hidden))
      throw new Error(`${MARK} is missing`)
    fs.writeFileSync(this.hidden, '')
    for (const path of left.filter(path => path !== this.hidden))
      fs.rmSync(path, { recursive: true })
  }

  /** The database has started, for which its mark has to be there; a new one goes without until it is whole. */
  begin(): void {
    if (this.isNew)
      fs.renameSync(this.mark, this.hidden)
    else
      fs.rmSync(this.hidden, { force: true })
  }

  /** A new database is whole, and has written everything. */
  async finish(): Promise<void> {
    const paths = ['', ...await fs.promises.readdir(this.rootDir, { recursive: true })].map(name => join(this.rootDir, name)).values()
    await Promise.all(Array.from({ length: 4 }, async () => {
      for (const path of paths)
        await toDisk(path)
    }))
    fs.renameSync(this.hidden, this.mark)
    await toDisk(this.rootDir)
    this.isNew = false
  }
}
