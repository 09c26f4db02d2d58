import { PdfToolFailure } from '../../toolOutput'
import type { Reader } from '../converter'
import { LossCounter } from '../losses'
import { BookWriter } from './BookWriter'
import { type BookOptions, bookPage } from './bookPage'
import { PalmDatabase } from './PalmDatabase'
import { readHtml } from './readHtml'
import { readIndex } from './readIndex'

const latin = new TextDecoder('latin1')

/** Links name a place in the text by its number of bytes. An anchor is put at each of them. */
function writeAnchors(book: PalmDatabase, text: Uint8Array, places: Iterable<number>): string {
  const decoder = () => new TextDecoder(book.encoding)
  const parts: string[] = []
  let done = 0
  for (const place of [...new Set(places)].sort((a, b) => a - b)) {
    let cut = Math.min(place, text.length)
    // Some point into a tag.
    for (let back = cut - 1; back >= Math.max(done, cut - 500) && text[back] !== 0x3e; back--) {
      if (text[back] === 0x3c) {
        cut = back
        break
      }
    }
    parts.push(decoder().decode(text.subarray(done, cut)), `<a id="${place}"></a>`)
    done = cut
  }
  return parts.join('') + decoder().decode(text.subarray(done))
}

/** The style sheets stand behind the text, each with its own number. */
function splitFlows(book: PalmDatabase): Uint8Array[] {
  const record = book.record(book.number(192))
  if (latin.decode(record.subarray(0, 4)) !== 'FDST') return [book.text]
  const view = new DataView(record.buffer, record.byteOffset, record.byteLength)
  return Array.from({ length: view.getUint32(8) }, (_, index) =>
    book.text.subarray(view.getUint32(12 + index * 8), view.getUint32(16 + index * 8)),
  )
}

/** Where the fragments begin of which the text consists: each page's frame comes first, what stands in it follows. */
function findFragments(book: PalmDatabase): number[] {
  const starts: number[] = []
  const fragments = readIndex(book, book.number(248))
  for (const { values } of readIndex(book, book.number(252))) {
    const [count = 0] = values.get(1) ?? []
    const [start = 0, length = 0] = values.get(6) ?? []
    let place = start + length
    for (let index = 0; index < count; index++) {
      const fragment = fragments[starts.length]
      starts.push(place)
      place += fragment?.values.get(6)?.[1] ?? 0
    }
  }
  return starts
}

const embedded = (address: string, kind: string) =>
  Number.parseInt(new RegExp(`^kindle:${kind}:(\\w+)`).exec(address)?.[1] ?? '', 32)

/** MOBI, and AZW3, which packs the pages of an EPUB. */
export const readMobi: Reader<BookOptions> = (bytes, { paper }, progress) => {
  const book = new PalmDatabase(bytes)
  progress(0.3)
  const writer = new BookWriter()
  const counter = new LossCounter({ isEndMissing: book.isEndMissing })
  const [text = book.text, ...sheets] = book.version >= 8 ? splitFlows(book) : []
  const plain = latin.decode(text)
  let placeOf: (address: string) => number | undefined
  if (book.version >= 8) {
    const fragments = plain.includes('kindle:pos') ? findFragments(book) : []
    placeOf = (address) => {
      const [, fragment = '', offset = ''] = /^kindle:pos:fid:(\w+):off:(\w+)/.exec(address) ?? []
      const start = fragments[Number.parseInt(fragment, 32)]
      return start === undefined ? undefined : start + Number.parseInt(offset, 32)
    }
  } else placeOf = (address) => (/^\d+$/.test(address) ? Number(address) : undefined)

  const places = [...plain.matchAll(/filepos=["']?(\d+)|(kindle:pos:[\w:]+)/g)].flatMap(
    ([, place, address]) => placeOf(place ?? address ?? '') ?? [],
  )
  const html = writeAnchors(book, text, places)
  // The oldest books are plain text or a web page, and don't say which.
  const isMarkup = book.version > 0 || /^\s*<(!doctype|html)/i.test(plain)
  readHtml(isMarkup ? html : `<pre>${html.replaceAll('<', '&lt;')}</pre>`, {
    writer,
    counter,
    nameOf: (id) => id,
    picture: (address) => book.picture(/^\d+$/.test(address) ? Number(address) : embedded(address, 'embed')),
    link: (address) => {
      const place = placeOf(address)
      if (place !== undefined) return `#${place}`
      return /^(https?|mailto):/i.test(address) ? address : undefined
    },
    styleSheet: (address) => {
      const sheet = sheets[embedded(address, 'flow') - 1]
      return sheet && new TextDecoder(book.encoding).decode(sheet)
    },
  })
  const blocks = writer.finish()
  if (!blocks.length) throw new PdfToolFailure('NO_BOOK', 'There is no text in it')
  const start = book.number(84)
  const length = book.number(88)
  const title = book.version
    ? new TextDecoder(book.encoding).decode(book.record(0).subarray(start, start + length))
    : ''
  return { blocks, title, page: bookPage(paper), losses: counter.losses }
}
