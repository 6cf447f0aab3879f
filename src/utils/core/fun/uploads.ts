import type { Reply } from '@contract/call'
import { reactive, shallowReactive, watch } from 'vue'
import { files, isLocal, lineReturns, loading, seenPictures, storage, unlessSilent } from '@/kit'
import { putFile } from './objectStore'
import { isLost, lostReply } from './request'

/** So many go up at a time: pictures don't wait for a film. */
const lanes = 3
/** A phone that doesn't notice its line tries again after this. */
const pause = 8000
/** Who hands a file on to another page keeps it on its way for so long. */
const grace = 1000
/** By then the phone has kept whatever still speaks of a file. */
const tidyPause = 10_000

type Failure = Exclude<Reply<never>, { code: 1 }>

/** A picked file that isn't in the store yet. */
interface Upload {
  /** Whose it is: it doesn't go up for the next one who signs in. */
  owner: number | ''
  /** How many fields and calls wait for it. */
  wanted: number
  /** How much has gone up, in per cent; nothing before its turn. */
  progress?: number
  /** Why it didn't go up. */
  failure?: Failure
  ending: AbortController
}

const waiting = reactive(new Map<string, Upload>())
/** Those that have gone up and still lie on the phone, too. */
const arrived = new Map<string, Upload>()
/** Of all that have gone up in this visit; the empty text stands for a file that was gone. */
const addresses = shallowReactive(new Map<string, string>())

async function sendFile(path: string, upload: Upload) {
  upload.progress = 0
  const returns = lineReturns.value
  // The phone may have cleared it away.
  const reply = await files.isGone(path) ? { code: 1 as const, data: '' } : upload.owner !== storage.get('keptFor') ? { code: 401 as const } : await putFile(path, (progress) => { upload.progress = progress }, upload.ending.signal)
  upload.progress = undefined
  if (reply.code === 1) {
    seenPictures.set(reply.data, files.url(path))
    addresses.set(path, reply.data)
    waiting.delete(path)
    arrived.set(path, upload)
  }
  // On a line that has come back meanwhile, it goes up again at once.
  else if (!isLost(reply) || lineReturns.value === returns) {
    upload.failure = reply
    tryLater()
  }
  next()
}

function next() {
  const all = [...waiting]
  const busy = all.filter(([, { progress }]) => progress !== undefined).length
  all.filter(([, { progress, failure }]) => progress === undefined && !failure)
    .slice(0, Math.max(0, lanes - busy))
    .forEach(([path, upload]) => void sendFile(path, upload))
}

/** What the store refused goes up again only when somebody asks for it. */
function retry(paths: string[]) {
  for (const path of paths) {
    const upload = waiting.get(path)
    if (upload)
      upload.failure = undefined
  }
  next()
}

const retryLost = () => retry([...waiting].flatMap(([path, { failure }]) => failure && isLost(failure) ? [path] : []))

let timer: ReturnType<typeof setTimeout> | undefined
function tryLater() {
  clearTimeout(timer)
  timer = setTimeout(retryLost, pause)
}
watch(lineReturns, retryLost)

let tidying: ReturnType<typeof setTimeout> | undefined
/** What has gone up and is wanted by no open page leaves the phone. */
function tidyLater() {
  clearTimeout(tidying)
  tidying = setTimeout(async () => {
    const left = await files.tidy([...arrived].flatMap(([path, { wanted }]) => wanted ? [] : [path]))
    left.forEach(path => arrived.delete(path))
  }, tidyPause)
}

/** A file goes up while somebody wants it; answers how to want it no longer. */
function want(path: string): () => void {
  if (!waiting.has(path) && !addresses.has(path))
    waiting.set(path, { owner: storage.get('keptFor'), wanted: 0, ending: new AbortController() })
  const upload = waiting.get(path) ?? arrived.get(path)
  if (!upload)
    return () => {}
  upload.wanted++
  next()
  return () => {
    upload.wanted--
    setTimeout(() => {
      if (arrived.has(path))
        tidyLater()
      if (upload.wanted || waiting.get(path) !== upload)
        return
      waiting.delete(path)
      upload.ending.abort()
      next()
    }, grace)
  }
}

/** The picked files that a record names, wherever they stand in it. */
function within(value: unknown, found: string[] = []): string[] {
  if (typeof value === 'string')
    isLocal(value) && found.push(value)
  else if (typeof value === 'object' && value !== null)
    Object.values(value).forEach(part => within(part, found))
  return found
}

/** The same record with the addresses of its files that have gone up; parts without any stay the same objects. */
function filled<Value>(value: Value): Value {
  if (typeof value === 'string')
    return (addresses.get(value) ?? value) as Value
  if (typeof value !== 'object' || value === null)
    return value
  const parts = Object.entries(value).map(([name, part]) => [name, part, filled(part)] as const)
  if (parts.every(([, part, next]) => part === next))
    return value
  if (Array.isArray(value))
    return parts.filter(([, part, next]) => next !== '' || part === '').map(([,, next]) => next) as Value
  return Object.fromEntries(parts.map(([name,, next]) => [name, next])) as Value
}

/** How much of these files has gone up, in per cent. */
function progressOf(paths: string[]): number {
  const shares = paths.map(path => addresses.has(path) ? 100 : waiting.get(path)?.progress ?? 0)
  return Math.floor(shares.reduce((sum, share) => sum + share, 0) / paths.length)
}

/** A sign that follows them; answers how to end it. */
function showProgress(paths: string[]) {
  let done = () => {}
  const stop = watch(() => progressOf(paths), (progress) => {
    done()
    done = loading(`上传中:${progress}%`, { mask: false })
  }, { immediate: true })
  return () => {
    stop()
    done()
  }
}

/** Waits for a record's files and fills in their addresses; answers why not when one doesn't go up, or not before the `patience` with a silent line has ended. */
async function sent<Value>(value: Value, { quietly = false, patience }: { quietly?: boolean, patience?: number } = {}): Promise<{ value: Value, failure?: undefined } | { value?: undefined, failure: Failure }> {
  const paths = within(value)
  if (!paths.length)
    return { value }
  const leave = paths.map(want)
  retry(paths)
  const failure = () => paths.map(path => waiting.get(path)?.failure).find(Boolean)
  const isOver = () => !!failure() || paths.every(path => addresses.has(path))
  if (!isOver()) {
    const done = quietly ? undefined : showProgress(paths)
    let stop = () => {}
    await unlessSilent(new Promise<unknown>((resolve) => { stop = watch(isOver, resolve, { once: true }) }), patience)
    stop()
    done?.()
  }
  const why = failure() ?? (isOver() ? undefined : lostReply)
  leave.forEach(stop => stop())
  return why ? { failure: why } : { value: filled(value) }
}

/**
 * Picked files on their way to the store. They stand in a form's fields by their paths on the phone, and go up meanwhile;
 * every call waits for those that it names, and carries their addresses.
 */
export const uploads = {
  want,
  retry,
  within,
  filled,
  sent,
  of: (path: string) => waiting.get(path),
  hasArrived: (path: string) => addresses.has(path),
  progressOf,
}
