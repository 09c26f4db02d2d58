import { pdfLoader } from '@/shared/services/pdfLoader'
import { parseXml, type XmlElement } from '@/shared/utils/parseXml'
import type { EInvoiceDocument } from './eInvoiceDocument'
import { readCii } from './readCii'
import { otherVersionOf, readFacturae } from './readFacturae'
import { readUbl } from './readUbl'

export type FileInput = ArrayBuffer | Uint8Array | string

type InputKind = 'pdf' | 'image' | 'xml' | 'none'

/** No invoice is longer, and the page reads it at one go. */
const mostBytes = 20 * 1024 * 1024

const startsWith = (bytes: Uint8Array, signs: readonly number[], from = 0) =>
  signs.every((sign, index) => bytes[from + index] === sign)

const asciiOf = (text: string) => [...text].map((sign) => sign.charCodeAt(0))

/** The start of an HEIC, AVIF or WebP picture stands behind four bytes of its length. */
const isImage = (bytes: Uint8Array) =>
  [[0xff, 0xd8, 0xff], [0x89, ...asciiOf('PNG')], asciiOf('GIF8'), asciiOf('BM')].some((signs) =>
    startsWith(bytes, signs),
  ) ||
  startsWith(bytes, asciiOf('ftyp'), 4) ||
  startsWith(bytes, asciiOf('WEBP'), 8)

/** What a file is, by what it holds: names and types from outside are often wrong. */
function kindOf(bytes: Uint8Array, mimeType: string): InputKind {
  if (startsWith(bytes, asciiOf('%PDF'))) return 'pdf'
  if (isImage(bytes)) return 'image'
  // A zero beside each sign is UTF-16.
  const start = [...bytes.subarray(0, 64)].filter((byte) => byte && byte < 0x80)
  if (
    String.fromCharCode(...start)
      .trimStart()
      .startsWith('<')
  )
    return 'xml'
  return mimeType.startsWith('image/') ? 'image' : 'none'
}

function encodingOf(bytes: Uint8Array): string {
  if (startsWith(bytes, [0xff, 0xfe]) || startsWith(bytes, [0x3c, 0])) return 'utf-16le'
  if (startsWith(bytes, [0xfe, 0xff]) || startsWith(bytes, [0, 0x3c])) return 'utf-16be'
  const start = new TextDecoder('latin1').decode(bytes.subarray(0, 200))
  return /^[^>]*\sencoding\s*=\s*["']([\w-]+)["']/.exec(start)?.[1] ?? 'utf-8'
}

/** Reads text in the encoding that the file declares: umlauts of older programs would break otherwise. */
function decode(bytes: Uint8Array): string {
  const encoding = encodingOf(bytes)
  try {
    return new TextDecoder(encoding).decode(bytes)
  } catch {
    return new TextDecoder().decode(bytes) // it names an encoding that nobody knows
  }
}

const usualNames = /^(factur-x|zugferd-invoice|xrechnung|cii|order-x)\.xml$/i

type GetDocument = Awaited<ReturnType<typeof pdfLoader>>['getDocument']

/** The invoices in a hybrid PDF: several where somebody has merged a month of them. */
async function embeddedXmls(bytes: Uint8Array, getDocument: GetDocument): Promise<Uint8Array[]> {
  const task = getDocument({ data: bytes.slice(), verbosity: 0 }) // the reader empties what it is given
  try {
    const files = Object.values((await (await task.promise).getAttachments()) ?? {}) as {
      filename: string
      content: Uint8Array
    }[]
    const xmls = files.filter(({ filename }) => /\.xml$/i.test(filename))
    const invoices = xmls.filter(({ filename }) => usualNames.test(filename))
    return (invoices.length ? invoices : xmls.slice(0, 1)).map(({ content }) => content)
  } finally {
    await task.destroy()
  }
}

export type ReadFile =
  | { kind: 'xml'; format: 'pdf' | 'xml'; xml: string; others?: readonly string[] }
  | { kind: 'empty' | 'none' | 'image' | 'pdf' | 'tooLong' }

/** Gets at the XML of a file. "pdf" is one without an invoice in it, or one that can't be opened. */
export async function readFile(input: FileInput | null | undefined, mimeType = ''): Promise<ReadFile> {
  if (!input || (typeof input === 'string' && !input.trim())) return { kind: 'empty' }
  if (typeof input === 'string')
    return input.length > mostBytes ? { kind: 'tooLong' } : { kind: 'xml', format: 'xml', xml: input }
  const bytes = new Uint8Array(input as ArrayBuffer)
  if (!bytes.length) return { kind: 'empty' }
  const kind = kindOf(bytes, mimeType)
  if (kind === 'pdf') {
    const { getDocument } = await pdfLoader()
    const embedded = await embeddedXmls(bytes, getDocument).catch(() => []) // a damaged PDF is one without an invoice
    const [first, ...others] = embedded.filter(({ length }) => length <= mostBytes)
    if (!first) return { kind: embedded.length ? 'tooLong' : 'pdf' }
    return { kind: 'xml', format: 'pdf', xml: decode(first), others: others.map(decode) }
  }
  if (kind !== 'xml') return { kind }
  return bytes.length > mostBytes ? { kind: 'tooLong' } : { kind: 'xml', format: 'xml', xml: decode(bytes) }
}

/** Entities of its own are never expanded: a reference that stands for nothing stays as it is written. */
const isAboutEntity = (fault: string) => /entity/.test(fault)

/** Why a text is no invoice that can be read. */
export type XmlFault = 'parse-failed' | 'not-an-e-invoice'

const readers: Readonly<Record<string, (root: XmlElement, xml: string) => EInvoiceDocument | null>> = {
  CrossIndustryInvoice: readCii,
  Invoice: readUbl,
  CreditNote: readUbl,
}

interface ReadInvoices {
  document: EInvoiceDocument
  /** Further invoices of the same file. */
  others?: readonly EInvoiceDocument[]
}

export function readXml(xml: string): ReadInvoices | { fault: XmlFault; otherVersion?: string } {
  const { root, fault } = parseXml(xml, isAboutEntity)
  if (!root || fault) return { fault: 'parse-failed' }
  if (root.name === 'Facturae') {
    const otherVersion = otherVersionOf(root)
    if (otherVersion !== undefined) return { fault: 'not-an-e-invoice', otherVersion }
    const [first, ...others] = readFacturae(root, xml)
    return first ? { document: first, others } : { fault: 'parse-failed' }
  }
  const read = Object.hasOwn(readers, root.name) ? readers[root.name] : undefined
  if (!read) return { fault: 'not-an-e-invoice' }
  const document = read(root, xml)
  return document ? { document } : { fault: 'parse-failed' }
}
