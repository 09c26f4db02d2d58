/*
 * Turns the text of a media hash list into entries of one shape, whichever of two formats it has.
 * `parseHashList` looks at the root element, picks the reader for the format and hands it an
 * array, to which the reader adds issues while it goes through the entries. A flaw in one entry is
 * noted with its place, and the others are still read. A root that isn't a hash list makes the
 * whole answer a failure.
 */
import { childOf, elementsNamed, parseXml, type XmlDocument, type XmlElement } from '@/shared/utils/parseXml'

/**
 * Hex values are in lower case and have their full length; others are left out. `c4` is taken as
 * it stands, without blanks around it.
 */
export interface MhlHashes {
  /** 16 digits. In the older lists of others its bytes may stand the other way round. */
  xxhash64be?: string
  sha256?: string
  md5?: string
  c4?: string
}

/** A file as a list names it. */
export interface MhlHashEntry {
  /**
   * Never empty: an entry without a usable path is dropped and leaves just an issue.
   */
  path: string
  /** 0 where the list doesn't say. */
  size: number
  /**
   * Empty where no hash could be used; the entry stays and gets the issue "no_hashes".
   */
  hashes: MhlHashes
  /**
   * As the list has it; nobody has checked that it is a date.
   */
  modificationDate?: string
  /** The entry's place in the list. */
  index: number
  /** The list noted the hash of a damage that it had found. */
  isFailed?: boolean
  /** What the file was called before. */
  previousPath?: string
}

export interface MhlIssue {
  /** -1 for the whole document. */
  index: number
  code: string
  message: string
}

/**
 * A value of the wrong length or with other signs counts as missing: 15 digits where 16 are due
 * give undefined, and "0EA0…" comes back in lower case.
 */
const digest = (element: XmlElement | undefined, digits: number) => {
  const value = element?.text.trim().toLowerCase() ?? ''
  return value.length === digits && /^[0-9a-f]+$/.test(value) ? value : undefined
}

/** Lists of other systems may have their separators, or name the folder itself. */
const normalizePath = (path: string): string =>
  path
    .trim()
    .replaceAll('\\', '/')
    .replace(/\/{2,}/g, '/')
    .replace(/^(\.\/)+/, '')

/** The fields that a list fills. */
const given = <T extends object>(fields: T) =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value)) as {
    /**
     * All empty values are dropped, also false and "": so `isFailed` is either true or absent.
     */
    [Field in keyof T]?: NonNullable<T[Field]>
  }

function readSize(
  value: string,
  path: string,
  element: string,
  report: (code: string, text: string) => void,
) {
  const size = /^\s*[+-]?\d+/.test(value) ? Number.parseInt(value, 10) : Number.NaN
  // NaN fails this comparison too, so text without a number and "-5" both end in the report and
  // count as 0. Of "12.7" the 12 is taken.
  if (size >= 0) return size
  report('invalid_size', `<${element}> for "${path}" is not a non-negative integer`)
  return 0
}

const noHashes = (path: string) => `<hash> entry for "${path}" has no usable hash`

export function parseMhlV11Entries({ root }: XmlDocument, issues: MhlIssue[]): MhlHashEntry[] {
  // The index counts dropped entries as well, so those of the result can have gaps but fit the
  // issues.
  return (root ? elementsNamed('hash', root) : []).flatMap((hash, index): MhlHashEntry[] => {
    const report = (code: string, message: string) => void issues.push({ index, code, message })
    const file = childOf(hash, 'file')
    const path = normalizePath(file?.text ?? '')
    if (!file) report('missing_file', '<hash> entry is missing <file>')
    else if (!path) report('empty_path', '<file> normalizes to empty path')
    if (!path) return []
    const size = childOf(hash, 'size')
    // The first name with a usable value wins: a broken `xxhash64be` doesn't hide a good
    // `xxhash64`.
    const hashes = given({
      xxhash64be: ['xxhash64be', 'xxhash64', 'xxh64']
        .map((name) => digest(childOf(hash, name), 16))
        .find(Boolean),
      sha256: digest(childOf(hash, 'sha256'), 64),
      md5: digest(childOf(hash, 'md5'), 32),
    })
    const entry = {
      path,
      size: size ? readSize(size.text, path, 'size', report) : 0,
      hashes,
      index,
      ...given({ modificationDate: childOf(hash, 'lastmodificationdate')?.text.trim() }),
    }
    if (!Object.keys(hashes).length) report('no_hashes', noHashes(path))
    return [entry]
  })
}

export function parseAscMhlV2Entries({ root }: XmlDocument, issues: MhlIssue[]): MhlHashEntry[] {
  // Entries are looked for in the first `<hashes>` only. Without one there is an issue for the
  // whole document, and no entries.
  const container = root && elementsNamed('hashes', root)[0]
  if (!container) {
    const message = 'ASC-MHL document is missing the <hashes> wrapper'
    issues.push({ index: -1, code: 'no_hashes_container', message })
    return []
  }
  return elementsNamed('hash', container).flatMap((hash, index): MhlHashEntry[] => {
    const report = (code: string, message: string) => void issues.push({ index, code, message })
    const file = childOf(hash, 'path')
    const path = normalizePath(file?.text ?? '')
    if (!file) report('missing_path', '<hash> entry is missing <path>')
    else if (!path) report('empty_path', '<path> normalizes to empty path')
    // Without the element the path is empty anyway; `!file` tells TypeScript that `file` exists
    // below.
    if (!file || !path) return []
    // Here size and date are attributes of the path, where the classic format has elements of
    // their own.
    const { size, lastmodificationdate } = file.attributes
    const hashes = given({
      xxhash64be: digest(childOf(hash, 'xxh64'), 16) ?? digest(childOf(hash, 'xxhash64be'), 16),
      sha256: digest(childOf(hash, 'sha256'), 64),
      md5: digest(childOf(hash, 'md5'), 32),
      c4: childOf(hash, 'c4')?.text.trim(),
    })
    // One child with the action "failed" marks the whole entry, even if its other hashes have
    // another action.
    const entry = {
      path,
      size: size ? readSize(size, path, 'path size', report) : 0,
      hashes,
      index,
      ...given({
        modificationDate: lastmodificationdate,
        isFailed: hash.children.some(({ attributes }) => attributes.action === 'failed'),
        previousPath: normalizePath(childOf(hash, 'previousPath')?.text ?? ''),
      }),
    }
    if (!Object.keys(hashes).length) report('no_hashes', noHashes(path))
    return [entry]
  })
}

/**
 * `ok` says that the root was a hash list, not that `issues` is empty.
 */
export interface HashList {
  ok: true
  format: 'mhl-1.1' | 'asc-mhl-2.0'
  entries: MhlHashEntry[]
  issues: MhlIssue[]
  /** Patterns of names that it leaves out on purpose. */
  ignores: string[]
}

export interface ListFailure {
  ok: false
  code: string
  message: string
}

export function parseHashList(text: string): HashList | ListFailure {
  const document = parseXml(text)
  // Both can be there: a list that was cut off has a root and a fault, and what was read of it is
  // kept as "damaged".
  const { root, fault } = document
  if (root?.name !== 'hashlist')
    return { ok: false, code: 'no_hash_list', message: fault ?? 'The file is no media hash list' }
  const issues: MhlIssue[] = fault ? [{ index: -1, code: 'damaged', message: fault }] : []
  // Either sign is enough, a version that begins with 2 or the namespace. Whatever has neither is
  // read as the classic format.
  const isAsc = root.attributes.version?.startsWith('2') || root.attributes.xmlns?.startsWith('urn:ASC:MHL')
  const entries = (isAsc ? parseAscMhlV2Entries : parseMhlV11Entries)(document, issues)
  const ignores = elementsNamed('pattern', root).map((pattern) => pattern.text.trim())
  return { ok: true, format: isAsc ? 'asc-mhl-2.0' : 'mhl-1.1', entries, issues, ignores }
}
