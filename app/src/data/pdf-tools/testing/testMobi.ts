import { strToU8 } from 'fflate'

/** Numbers by their places, in so many bytes. */
function record(
  length: number,
  fields: Readonly<Record<number, number | string>>,
  halves: Record<number, number> = {},
) {
  const bytes = new Uint8Array(length)
  const view = new DataView(bytes.buffer)
  for (const [place, value] of Object.entries(fields)) {
    if (typeof value === 'string') bytes.set(strToU8(value), Number(place))
    else view.setUint32(Number(place), value)
  }
  for (const [place, value] of Object.entries(halves)) view.setUint16(Number(place), value)
  return bytes
}
const join = (...parts: (Uint8Array | readonly number[])[]) =>
  Uint8Array.from(parts.flatMap((part) => [...part]))

/** A table with one record of rows; a row is its control byte and its values, all below 128. */
function makeTable(tags: readonly number[], rows: readonly (readonly number[])[]): Uint8Array[] {
  const head = join(
    record(192, { 0: 'INDX', 4: 192, 24: 1 }),
    record(12, { 0: 'TAGX', 4: 12 + tags.length, 8: 1 }),
    tags,
  )
  const entries = rows.map(([control = 0, ...values]) => [
    1,
    48,
    control,
    ...values.map((value) => value | 128),
  ])
  const starts: number[] = []
  let place = 192
  for (const entry of entries) {
    starts.push(place >> 8, place & 255)
    place += entry.length
  }
  return [
    head,
    join(
      record(192, { 0: 'INDX', 4: 192, 20: place, 24: rows.length }),
      entries.flat(),
      strToU8('IDXT'),
      starts,
    ),
  ]
}

const palm = (name: string, records: readonly Uint8Array[]) => {
  const head = new Uint8Array(78 + records.length * 8)
  head.set(strToU8('Book'))
  head.set(strToU8('BOOKMOBI'), 60)
  const view = new DataView(head.buffer)
  view.setUint16(76, records.length)
  let place = head.length
  for (const [index, { length }] of records.entries()) {
    view.setUint32(78 + index * 8, place)
    place += length
  }
  return new File([join(head, ...records)], name)
}

/** What only packed text can say: the last sign three times more, and the word with the long code. */
const ends: Readonly<Record<number, readonly number[]>> = { 2: [0x80, 8], 17480: [0, 0] }

interface MobiOptions {
  /** 1: plain, 2: packed, 17480: by codes. */
  packing?: number
  isProtected?: boolean
  picture?: Uint8Array
}

/** The text is plain ASCII, which all packings keep as it is, but for "~", which stands for "light" where codes are used. */
export function makeMobi(
  text: string,
  { packing = 1, isProtected = false, picture = new Uint8Array() }: MobiOptions = {},
): File {
  const words = Array.from({ length: 257 }, (_, index) => [0x80, 1, 255 - index])
  words[255 - 126] = [0, 5, ...strToU8('light')]
  words[256] = [0x80, 3, ...strToU8('end')]
  const starts: number[] = []
  let place = words.length * 2
  for (const word of words) {
    starts.push(place >> 8, place & 255)
    place += word.length
  }
  const codes = record(16 + 1024 + 256, { 0: 'HUFF', 8: 16, 12: 1040 })
  const view = new DataView(codes.buffer)
  // Every byte is a code of its own, but for 0: there a longer one begins.
  for (let index = 0; index < 256; index++) view.setUint32(16 + index * 4, index ? 0xff88 : 9)
  view.setUint32(1040 + 8 * 8 + 4, 256)
  const dictionary = join(record(16, { 0: 'CDIC', 4: 16, 8: words.length, 12: 9 }), starts, words.flat())
  // What follows the text in its record ends with its own size.
  const body = join(strToU8(text), ends[packing] ?? [], [1, 2, 0x83])
  const fields = {
    16: 'MOBI',
    20: 232,
    24: 2,
    28: 65001,
    36: 6,
    84: 260,
    88: 4,
    108: 2,
    112: 3,
    116: 2,
    260: 'Book',
  }
  const halves = { 0: packing, 8: 1, 10: 4096, 12: isProtected ? 2 : 0, 242: 2 }
  return palm('Book.mobi', [
    record(264, { ...fields, 4: text.length }, halves),
    body,
    picture,
    codes,
    dictionary,
  ])
}

/** One page, whose frame comes first and then its fragments. */
export function makeAzw3(fragments: readonly string[], css: string): File {
  const frame =
    '<html><head><link rel="stylesheet" href="kindle:flow:0001?mime=text/css"/></head><body></body></html>'
  const page = strToU8(frame + fragments.join(''))
  const flows = record(28, {
    0: 'FDST',
    4: 12,
    8: 2,
    12: 0,
    16: page.length,
    20: page.length,
    24: page.length + css.length,
  })
  const frames = makeTable(
    [1, 1, 3, 0, 6, 2, 12, 0, 0, 0, 0, 1],
    [[10, ...Array(2).fill(fragments.length), 0, frame.length, 0, frame.length]],
  )
  const parts = makeTable(
    [3, 1, 2, 0, 6, 2, 8, 0, 0, 0, 0, 1],
    fragments.map((part) => [10, 0, 0, part.length]),
  )
  const fields = { 16: 'MOBI', 20: 264, 24: 2, 28: 65001, 36: 8, 192: 2, 248: 5, 252: 3 }
  const head = record(280, fields, { 0: 1, 8: 1, 10: 4096 })
  return palm('Book.azw3', [head, join(page, strToU8(css)), flows, ...frames, ...parts])
}
