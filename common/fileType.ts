const isAt = (bytes: Uint8Array, offset: number, text: string) =>
  [...text].every((letter, index) => bytes[offset + index] === letter.charCodeAt(0))

const signatures: readonly [type: string, isIt: (bytes: Uint8Array) => boolean][] = [
  ['application/pdf', (bytes) => isAt(bytes, 0, '%PDF')],
  ['image/png', (bytes) => isAt(bytes, 0, '\x89PNG')],
  ['image/jpeg', (bytes) => isAt(bytes, 0, '\xff\xd8\xff')],
  ['image/gif', (bytes) => isAt(bytes, 0, 'GIF8')],
  ['application/zip', (bytes) => isAt(bytes, 0, 'PK\x03\x04')],
  ['image/webp', (bytes) => bytes.length >= 12 && isAt(bytes, 0, 'RIFF') && isAt(bytes, 8, 'WEBP')],
  ['image/heic', (bytes) => bytes.length >= 12 && isAt(bytes, 4, 'ftyp')],
]

/** The type that a file's first bytes tell; null where they tell none. */
export function sniffMimeType(start: Uint8Array | ArrayBuffer | null | undefined): string | null {
  if (!start || start.byteLength < 4) return null
  const bytes = start instanceof Uint8Array ? start : new Uint8Array(start)
  return signatures.find(([, isIt]) => isIt(bytes))?.[0] ?? null
}

/** An invoice may lack the line that says what it is. */
const xml = /^\uFEFF?\s*<(\?xml|([\w-]+:)?(CrossIndustryInvoice|Invoice|CreditNote|Facturae)\b)/

/** The type of a paper, which may also be an invoice in XML. The first kilobyte of the file is enough. */
export function paperTypeOf(bytes: Uint8Array): string | null {
  const text = new TextDecoder().decode(bytes.subarray(0, 1024))
  if (xml.test(text)) return 'application/xml'
  // Some scanners write a few bytes of their own before a PDF begins.
  return sniffMimeType(bytes) ?? (text.includes('%PDF-') ? 'application/pdf' : null)
}
