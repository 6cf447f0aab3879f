/** What a box holds, found by the names that lead to it. */
function find(box: Buffer, [name, ...further]: string[]): Buffer {
  if (!name)
    return box
  for (let at = 0, size = 0; at + 8 <= box.length; at += size) {
    size = box.readUInt32BE(at)
    if (size < 8)
      break
    if (box.toString('latin1', at + 4, at + 8) === name)
      return find(box.subarray(at + 8, at + size), further)
  }
  return Buffer.alloc(0)
}

/** Where a track's content lies in its film, from and to, chunk by chunk. */
function* chunksOf(table: Buffer): Generator<[number, number]> {
  const [near, far, runs, sizes] = ['stco', 'co64', 'stsc', 'stsz'].map(name => find(table, [name])) as [Buffer, Buffer, Buffer, Buffer]
  const starts = near.length ? near : far
  const width = near.length ? 4 : 8
  const [equal, count] = [sizes.readUInt32BE(4), sizes.readUInt32BE(8)]
  let [run, sample] = [8, 0]
  for (let chunk = 1, at = 8; at + width <= starts.length; chunk++, at += width) {
    // Each run holds until the chunk with which the next begins.
    if (run + 12 < runs.length && runs.readUInt32BE(run + 12) <= chunk)
      run += 12
    const start = near.length ? starts.readUInt32BE(at) : Number(starts.readBigUInt64BE(at))
    const next = Math.min(count, sample + runs.readUInt32BE(run + 4))
    let end = start + equal * (next - sample)
    if (!equal) {
      for (; sample < next; sample++)
        end += sizes.readUInt32BE(12 + 4 * sample)
    }
    sample = next
    yield [start, end]
  }
}

/** Cameras and drones note where they are in a track of its own. Answers where such a one lies in the film; nothing for picture and sound. */
export function notesIn(track: Buffer): [number, number][] | undefined {
  const kind = find(track, ['mdia', 'hdlr']).toString('latin1', 8, 12)
  try {
    return ['', 'vide', 'soun'].includes(kind) ? undefined : [...chunksOf(find(track, ['mdia', 'minf', 'stbl']))]
  }
  catch {
    // Its tables break off.
    return undefined
  }
}
