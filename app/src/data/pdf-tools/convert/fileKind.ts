import { unzipSync } from 'fflate'
import { rootNames } from './rootNames'

/** "locked": an office file with a password. */
export type FileKind =
  | 'docx'
  | 'xlsx'
  | 'pptx'
  | 'xps'
  | 'epub'
  | 'odf'
  | 'zip'
  | 'doc'
  | 'xls'
  | 'ppt'
  | 'locked'
  | 'rtf'
  | 'pdf'
  | 'mobi'
  | 'html'
  | 'xml'
  | 'text'
  | 'empty'
  /** A package or an old office file whose end is missing. */
  | 'damaged'
  | 'unknown'

const latin = new TextDecoder('latin1')
const utf8 = new TextDecoder()

/** The names of what an old office file holds, as it writes them. */
const storages: readonly [string, FileKind][] = [
  ['EncryptedPackage', 'locked'],
  ['WordDocument', 'doc'],
  ['PowerPoint Document', 'ppt'],
  ['Workbook', 'xls'],
  ['Book', 'xls'],
]
const wide = (text: string) => [...text].map((letter) => `${letter}\0`).join('')

/** The kind of an old office file. One that is cut off may still say it. */
function kindOfOldFile(bytes: Uint8Array): FileKind {
  const findKind = (has: (name: string) => boolean) => storages.find(([name]) => has(name))?.[1]
  try {
    const names = rootNames(bytes).map((name) => name.toLowerCase())
    return findKind((name) => names.includes(name.toLowerCase())) ?? 'unknown'
  } catch {
    const text = latin.decode(bytes)
    return findKind((name) => text.includes(wide(name))) ?? 'damaged'
  }
}

const packages: readonly [RegExp, FileKind][] = [
  [/(wordprocessingml|ms-word)\.[\w.]+main\+xml/i, 'docx'],
  [/(spreadsheetml|ms-excel)\.[\w.]+main(\+xml)?"/i, 'xlsx'],
  [/(presentationml|ms-powerpoint)\.[\w.]+main\+xml/i, 'pptx'],
  [/fixeddocumentsequence\+xml/i, 'xps'],
]

/** Whether the list of parts at the end names the one with which the file begins. */
function isListed(bytes: Uint8Array, names: ReadonlySet<string>): boolean {
  const length = (bytes[26] ?? 0) + 256 * (bytes[27] ?? 0)
  const name = bytes.subarray(30, 30 + length)
  return names.has(utf8.decode(name)) || names.has(latin.decode(name))
}

function kindOfArchive(bytes: Uint8Array): FileKind {
  try {
    const wanted = ['[Content_Types].xml', 'mimetype', 'META-INF/container.xml']
    const names = new Set<string>()
    const found = unzipSync(bytes, {
      // OpenXPS writes its types in pieces.
      filter: ({ name, originalSize }) => {
        names.add(name)
        return (
          originalSize < 10_000_000 &&
          wanted.some((part) => name.toLowerCase().startsWith(part.toLowerCase()))
        )
      },
    })
    // Cut off behind a workbook that lies within it, it seems to end with that one's list of parts.
    if (!Object.keys(found).length && !isListed(bytes, names)) return 'damaged'
    const textOf = (start: string) =>
      Object.entries(found)
        .filter(([name]) => name.toLowerCase().startsWith(start))
        .map(([, part]) => utf8.decode(part))
        .join('')
    const types = textOf('[content_types].xml')
    const office = packages.find(([pattern]) => pattern.test(types))
    if (office) return office[1]
    const mime = textOf('mimetype')
    if (mime.includes('epub')) return 'epub'
    if (mime.includes('opendocument')) return 'odf'
    return textOf('meta-inf/container.xml') ? 'epub' : 'zip'
  } catch {
    return 'damaged'
  }
}

/** What a file is, by what stands in it: a name can be anything. */
export function findFileKind(bytes: Uint8Array): FileKind {
  if (!bytes.length) return 'empty'
  const start = latin.decode(bytes.subarray(0, 1024))
  if (start.startsWith('{\\rt')) return 'rtf'
  if (start.includes('%PDF-')) return 'pdf'
  if (start.startsWith('PK')) return kindOfArchive(bytes)
  if (start.startsWith('\xd0\xcf\x11\xe0')) return kindOfOldFile(bytes)
  // Workbooks of the first years have no such file around them.
  if (bytes[0] === 9 && [0, 2, 4, 8].includes(bytes[1] ?? 1) && bytes[3] === 0) return 'xls'
  if (/^(BOOKMOBI|TEXtREAd)/.test(start.slice(60, 68))) return 'mobi'
  const utf16 = /^(\xff\xfe|\xfe\xff)/.test(start)
  const text = start.replaceAll('\0', '').replace(/^(\xef\xbb\xbf|\xff\xfe|\xfe\xff)/, '')
  if (/^\s*(<!doctype html|<html)/i.test(text)) return 'html'
  if (/^\s*<(\?xml|[a-z])/i.test(text)) return /<html/i.test(text) ? 'html' : 'xml'
  // biome-ignore lint/suspicious/noControlCharactersInRegex: they tell noise from text
  return !utf16 && /[\0-\x08\x0e-\x1a]/.test(start) ? 'unknown' : 'text'
}
