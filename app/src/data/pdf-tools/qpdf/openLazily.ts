import {
  decodePDFRawStream,
  PDFContext,
  PDFDocument,
  PDFName,
  PDFNumber,
  type PDFObject,
  PDFObjectParser,
  PDFRawStream,
  PDFRef,
  PDFStreamWriter,
  PDFWriter,
} from '@cantoo/pdf-lib'

import { readObjectTable } from './readObjectTable'

const name = PDFName.of
const longestHead = 40
const latin = new TextDecoder('latin1')

const written = new WeakMap<PDFDocument, (ref: PDFRef) => string | undefined>()

/**
 * How the file writes a packed object that nobody has read yet: it shows at little cost whether it is worth reading. No
 * answer where that isn't known.
 */
export const writtenAs = (document: PDFDocument, ref: PDFRef): string | undefined =>
  written.get(document)?.(ref)

/**
 * A document that reads an object when somebody asks for it, from the places that the file itself names: most questions
 * are about a few of them. Throws where the file isn't sound or has a password: the engine for pages writes it anew then.
 */
export function openLazily(bytes: Uint8Array): PDFDocument {
  const context = PDFContext.create()
  const parseAt = (offset: number, from = bytes) =>
    PDFObjectParser.forBytes(from.subarray(offset), context).parseObject()
  const readObject = (offset: number, number?: number): PDFObject => {
    const head = /^\s*(\d+)\s+\d+\s+obj/.exec(latin.decode(bytes.subarray(offset, offset + longestHead)))
    if (!head || (number !== undefined && Number(head[1]) !== number))
      throw new Error(`No object begins at ${offset}`)
    return parseAt(offset + head[0].length)
  }
  const { places, newest, trailer } = readObjectTable(bytes, parseAt, readObject)

  /** Streams of packed objects: where each object begins, in their order, and which is which. */
  const packs = new Map<number, { bytes: Uint8Array; starts: number[]; order: ReadonlyMap<number, number> }>()
  const openPack = (number: number) => {
    const known = packs.get(number)
    if (known) return known
    const place = places.get(number)
    const stream = place && 'offset' in place ? readObject(place.offset, number) : undefined
    if (!(stream instanceof PDFRawStream)) throw new Error(`Object ${number} is missing`)
    const content = decodePDFRawStream(stream).decode()
    const first = stream.dict.lookup(name('First'), PDFNumber).asNumber()
    const numbers = latin.decode(content.subarray(0, first)).trim().split(/\s+/).map(Number)
    const order = new Map<number, number>()
    const starts: number[] = []
    for (let index = 0; index + 1 < numbers.length; index += 2) {
      order.set(numbers[index] as number, starts.length)
      starts.push(first + (numbers[index + 1] as number))
    }
    const pack = { bytes: content, starts, order }
    packs.set(number, pack)
    return pack
  }

  const known = new Set<number>()
  const load = (wanted: unknown) => {
    if (!(wanted instanceof PDFRef) || known.has(wanted.objectNumber)) return
    const { objectNumber } = wanted
    known.add(objectNumber)
    const place = places.get(objectNumber)
    if (!place) return
    if ('offset' in place) return assign(wanted, readObject(place.offset, objectNumber))
    const pack = openPack(place.stream)
    const start = pack.starts[pack.order.get(objectNumber) ?? -1]
    if (start === undefined) throw new Error(`Object ${objectNumber} is missing`)
    assign(wanted, parseAt(start, pack.bytes))
  }
  const assign = context.assign.bind(context)
  const lookup = context.lookup.bind(context) as (...args: unknown[]) => unknown
  const lookupMaybe = context.lookupMaybe.bind(context) as (...args: unknown[]) => unknown
  Object.assign(context, {
    assign(ref: PDFRef, object: PDFObject) {
      known.add(ref.objectNumber)
      assign(ref, object)
    },
    lookup(wanted: unknown, ...types: unknown[]) {
      load(wanted)
      return lookup(wanted, ...types)
    },
    lookupMaybe(wanted: unknown, ...types: unknown[]) {
      load(wanted)
      return lookupMaybe(wanted, ...types)
    },
  })

  context.largestObjectNumber = trailer.lookup(name('Size'), PDFNumber).asNumber() - 1
  Object.assign(context.pdfFileDetails, { pdfSize: bytes.length, prevStartXRef: newest })
  const [root, info, id] = ['Root', 'Info', 'ID'].map((key) => trailer.get(name(key)))
  context.trailerInfo = { Root: root, Info: info, ID: id }
  // The library has no other way to a document of a context, and this one reads nothing ahead.
  const document: PDFDocument = Reflect.construct(PDFDocument, [context, false, false])
  document.catalog.Pages() // Whatever is no document fails here.
  written.set(document, ({ objectNumber }) => {
    const place = known.has(objectNumber) ? null : places.get(objectNumber)
    if (!place || 'offset' in place) return undefined
    const pack = openPack(place.stream)
    const index = pack.order.get(objectNumber) ?? -1
    const [start = 0, end = pack.bytes.length] = pack.starts.slice(index, index + 2)
    return index < 0 || end < start ? undefined : latin.decode(pack.bytes.subarray(start, end))
  })
  return document
}

/**
 * What `change` does to a document, to be written behind its file; it answers which of the old objects it has changed.
 * What they were before can still be found in the file.
 */
export function writeChanges(
  document: PDFDocument,
  change: () => readonly PDFRef[],
  isPacked: boolean,
): Promise<Uint8Array> {
  const snapshot = document.takeSnapshot()
  snapshot.markRefsForSave([...change()])
  // The document's own way to save refuses to pack what belongs to an archived file of the oldest kind.
  const writer = isPacked ? PDFStreamWriter : PDFWriter
  return writer
    .forContextWithSnapshot(document.context, Number.POSITIVE_INFINITY, snapshot)
    .serializeToBuffer()
}

/** The whole file with its changes. */
export async function appendChanges(
  bytes: Uint8Array,
  ...changes: Parameters<typeof writeChanges>
): Promise<Uint8Array> {
  const addition = await writeChanges(...changes)
  const whole = new Uint8Array(bytes.length + addition.length)
  whole.set(bytes)
  whole.set(addition, bytes.length)
  return whole
}
