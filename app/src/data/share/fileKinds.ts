import { sniffMimeType } from '@common/fileType'

export type SharedFileKind = 'image' | 'pdf' | 'invoice' | 'archive' | 'unknown'

/** More than the queue of uploads takes would be stuck here. */
export const largestSharedFile = 25 * 1024 * 1024

const typesByEnding: Readonly<Record<string, string>> = {
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  png: 'image/png',
  heic: 'image/heic',
  heif: 'image/heic',
  gif: 'image/gif',
  webp: 'image/webp',
  pdf: 'application/pdf',
  xml: 'application/xml',
  xsig: 'application/xml',
  zip: 'application/zip',
}

const kindsByType: Readonly<Record<string, SharedFileKind>> = {
  'image/jpeg': 'image',
  'image/jpg': 'image',
  'image/png': 'image',
  'image/heic': 'image',
  'image/heif': 'image',
  'image/gif': 'image',
  'image/webp': 'image',
  'application/pdf': 'pdf',
  'application/xml': 'invoice',
  'text/xml': 'invoice',
  'application/zip': 'archive',
  'application/x-zip-compressed': 'archive',
}

const plainType = (type: string) => type.toLowerCase().split(';')[0]?.trim() ?? ''

const typeOfEnding = (name: string): string => {
  const ending = /\.(\w+)$/.exec(name.toLowerCase())?.[1] ?? ''
  return Object.hasOwn(typesByEnding, ending) ? (typesByEnding[ending] as string) : ''
}

const kindOfType = (type: string): SharedFileKind => {
  const plain = plainType(type)
  return Object.hasOwn(kindsByType, plain) ? (kindsByType[plain] as SharedFileKind) : 'unknown'
}

/** The kind of a file by what it was sent as, else by the ending of its name. */
export function classifySharedFile(name = '', mimeType = ''): SharedFileKind {
  const declared = kindOfType(mimeType)
  return declared === 'unknown' ? kindOfType(typeOfEnding(name)) : declared
}

/**
 * The type under which a file may be opened. What somebody sent as a web page could run as part of the application, so
 * it opens as what its kind says.
 */
export function safeMimeType(name: string, mimeType: string): string {
  const kind = classifySharedFile(name, mimeType)
  if (kind === 'invoice') return 'text/plain'
  if (kind === 'unknown') return 'application/octet-stream'
  const declared = plainType(mimeType)
  return kindOfType(declared) === kind ? declared : typeOfEnding(name)
}

/** The ending of the file in the cloud, from the same list: never what somebody wrote behind a dot. */
export function endingOf(name: string, mimeType: string): string {
  const type = kindOfType(mimeType) === 'unknown' ? typeOfEnding(name) : plainType(mimeType)
  if (kindOfType(type) === 'invoice') return 'xml'
  return Object.keys(typesByEnding).find((ending) => typesByEnding[ending] === type) ?? 'bin'
}

export type RejectionReason = 'empty' | 'tooLarge' | 'unsupportedType'

export type SharedFileVerdict =
  { ok: true; kind: SharedFileKind; safeName: string } | { ok: false; reason: RejectionReason }

/** A name that is only ever shown: it can't name a place. */
const safeNameOf = (name: string) =>
  name
    .replace(/[\\/\p{Cc}]+/gu, '')
    .replace(/\.{2,}/g, '.')
    .trim()

export function validateSharedFile({
  name = '',
  mimeType = '',
  size,
  bytes,
}: {
  name?: string | undefined
  mimeType?: string | undefined
  size?: number | undefined
  bytes?: Uint8Array | ArrayBuffer | undefined
}): SharedFileVerdict {
  const length = typeof size === 'number' ? size : bytes?.byteLength
  if (length !== undefined && length <= 0) return { ok: false, reason: 'empty' }
  if (length !== undefined && length > largestSharedFile) return { ok: false, reason: 'tooLarge' }
  const declared = classifySharedFile(name, mimeType)
  const kind = declared === 'unknown' ? kindOfType(sniffMimeType(bytes) ?? '') : declared
  return kind === 'unknown'
    ? { ok: false, reason: 'unsupportedType' }
    : { ok: true, kind, safeName: safeNameOf(name) }
}
