import type { PalmDatabase } from './PalmDatabase'

export interface IndexEntry {
  name: string
  /** The entry's values by their tags. */
  values: ReadonlyMap<number, readonly number[]>
}

const viewOf = (bytes: Uint8Array) => new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
const latin = new TextDecoder('latin1')

/** A table of a MOBI book: its first record says how the rows in the following ones are written. */
export function readIndex(book: PalmDatabase, first: number): IndexEntry[] {
  const main = viewOf(book.record(first))
  const tags = main.getUint32(4)
  const controlBytes = main.getUint32(tags + 8)
  const columns: { tag: number; valueCount: number; mask: number; isEnd: boolean }[] = []
  for (let place = tags + 12; place < tags + main.getUint32(tags + 4); place += 4) {
    columns.push({
      tag: main.getUint8(place),
      valueCount: main.getUint8(place + 1),
      mask: main.getUint8(place + 2),
      isEnd: main.getUint8(place + 3) === 1,
    })
  }

  const entries: IndexEntry[] = []
  for (let number = 1; number <= main.getUint32(24); number++) {
    const record = book.record(first + number)
    const view = viewOf(record)
    const places = view.getUint32(20) + 4
    for (let row = 0; row < view.getUint32(24); row++) {
      const start = view.getUint16(places + row * 2)
      const nameEnd = start + 1 + view.getUint8(start)
      let control = nameEnd
      let place = nameEnd + controlBytes
      const next = () => {
        let value = 0
        for (;;) {
          const byte = view.getUint8(place++)
          value = value * 128 + (byte & 127)
          if (byte & 128) return value
        }
      }
      const counts: { tag: number; count: number; end?: number }[] = []
      for (const { tag, valueCount, mask, isEnd } of columns) {
        if (isEnd) {
          control++
          continue
        }
        const bits = view.getUint8(control) & mask
        if (!bits) continue
        const isWide = (mask & (mask - 1)) !== 0
        // All bits of a wide mask: the values' size in bytes follows instead of their number.
        if (isWide && bits === mask) counts.push({ tag, count: 0, end: next() })
        else counts.push({ tag, count: (bits / (mask & -mask)) * valueCount })
      }
      const values = new Map<number, number[]>()
      for (const { tag, count, end } of counts) {
        const found: number[] = []
        const last = place + (end ?? 0)
        while (end === undefined ? found.length < count : place < last) found.push(next())
        values.set(tag, found)
      }
      entries.push({ name: latin.decode(record.subarray(start + 1, nameEnd)), values })
    }
  }
  return entries
}
