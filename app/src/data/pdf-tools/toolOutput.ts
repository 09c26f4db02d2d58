import { buildCsv, csvBlob, spreadsheetForm } from '@/shared/utils/io/buildCsv'
import { toSafeFileName } from '@/shared/utils/io/fileName'
import { getFormattingLocale } from '@/shared/utils/numberFormat'
import type { FileKind } from './convert/fileKind'
import type { ConversionLosses } from './convert/losses'

export type PdfToolErrorCode =
  | 'FILE_TOO_LARGE'
  | 'FILE_TYPE_INVALID'
  | 'FILE_EMPTY'
  | 'FILE_CORRUPTED'
  | 'PDF_ENCRYPTED'
  | 'PDF_MALFORMED'
  | 'PROCESSING_TIMEOUT'
  | 'MEMORY_EXCEEDED'
  | 'WORKER_FAILED'
  | 'NOTHING_TO_GAIN'
  | 'NO_BOOKMARKS'
  | 'OLD_OFFICE_FILE'
  | 'FILE_LOCKED'
  | 'FILE_DAMAGED'
  | 'BOOK_PROTECTED'
  | 'NO_BOOK'
  | 'OTHER_KIND'
  | 'PICTURE_UNREADABLE'
  | 'FORMAT_UNWRITABLE'
  | 'NO_PICTURES'
  | 'NO_TEXT'
  | 'HAS_TEXT'
  | 'NOT_RECOGNIZED'

export interface PdfToolError {
  code: PdfToolErrorCode
  message: string
  /** The file that it is about. */
  details?: {
    file?: string
    isPasswordWrong?: boolean
    isEndMissing?: boolean
    signs?: string
    /** The kind of the file, by its first bytes. */
    kind?: FileKind
  }
}

export const createPdfToolError = (
  code: PdfToolErrorCode,
  message: string,
  details?: PdfToolError['details'],
): PdfToolError => ({ code, message, ...(details && { details }) })

/** Thrown by a tool's `run`, at any depth, where it knows why it can't go on. */
export class PdfToolFailure extends Error {
  readonly reason: PdfToolError
  constructor(code: PdfToolErrorCode, message: string, details?: PdfToolError['details']) {
    super(message)
    this.reason = createPdfToolError(code, message, details)
  }
}

export interface ResultFacts {
  /** The pages of a single PDF. */
  pages?: number
  /** The size before in bytes, where the tool makes files smaller. */
  originalSize?: number
  /** How many files an archive holds. */
  files?: number
  /** Files whose bookmarks and named links could not be read, and so are missing. */
  withoutOutline?: readonly string[]
  /** Files that could not be read, and so were left out. */
  unread?: readonly string[]
  /** What didn't come along from a file of another kind. */
  losses?: ConversionLosses
  /** How many tables a workbook holds. */
  tables?: number
  /** How the first page of an office file looks. */
  preview?: Blob
  /** What the tool found out, to be shown at once. Screens word those cells that `useTableWords` knows. */
  table?: readonly (readonly string[])[]
}

export type ProcessorOutput =
  | { success: true; result: Blob; filename: string; metadata?: ResultFacts }
  | { success: false; error: PdfToolError }

export const pdfOutput = (
  bytes: Uint8Array | readonly Uint8Array[],
  name: string,
  metadata?: ResultFacts,
): ProcessorOutput => ({
  success: true,
  result: new Blob([bytes].flat() as Uint8Array<ArrayBuffer>[], { type: 'application/pdf' }),
  filename: toSafeFileName(`${name}.pdf`),
  metadata,
})

/** Lines and cells, as spreadsheets in the language of the application read them. */
export const tableOutput = (table: readonly (readonly string[])[], name: string): ProcessorOutput => ({
  success: true,
  result: csvBlob(buildCsv(table[0] ?? [], table.slice(1), spreadsheetForm(getFormattingLocale()))),
  filename: toSafeFileName(`${name}.csv`),
  metadata: { table },
})

const pictureTypes: Readonly<Record<string, string>> = {
  jpg: 'image/jpeg',
  png: 'image/png',
  webp: 'image/webp',
  svg: 'image/svg+xml',
}
const endingOf = (filename: string) => /\.(\w+)$/.exec(filename)?.[1]?.toLowerCase() ?? ''

/** "photo (2).jpg", where the name is taken. */
export function nameBeside(taken: ReadonlyMap<string, unknown>, filename: string): string {
  const ending = endingOf(filename)
  const stem = ending ? filename.slice(0, -ending.length - 1) : filename
  let name = filename
  for (let count = 2; taken.has(name); count++) name = `${stem} (${count})${ending && `.${ending}`}`
  return name
}

/** Files of any kind by their names as one archive; a single one stays what it is. */
export async function filesOutput(
  files: ReadonlyMap<string, Uint8Array>,
  name: string,
  metadata?: ResultFacts,
): Promise<ProcessorOutput> {
  const [first] = files
  if (first && files.size === 1) {
    const [filename, bytes] = first
    const type = pictureTypes[endingOf(filename)] ?? 'application/octet-stream'
    const result = new Blob([bytes as Uint8Array<ArrayBuffer>], { type })
    return { success: true, result, filename: toSafeFileName(filename), metadata }
  }
  const { createArchive } = await import('@/shared/utils/io/createArchive')
  const archive = createArchive()
  for (const [filename, bytes] of files) {
    archive.add(toSafeFileName(filename), bytes, {
      isPacked: /^(jpg|png|webp|zip)$/.test(endingOf(filename)),
    })
  }
  return {
    success: true,
    result: archive.finish(),
    filename: toSafeFileName(`${name}.zip`),
    metadata: { ...metadata, files: files.size },
  }
}

/** Several PDFs as one archive; a single one stays what it is. */
export async function pdfsOutput(
  parts: readonly { name: string; pieces: readonly Uint8Array[]; pages: number }[],
  name: string,
): Promise<ProcessorOutput> {
  const [first] = parts
  if (first && parts.length === 1) return pdfOutput(first.pieces, first.name, { pages: first.pages })
  const { createArchive } = await import('@/shared/utils/io/createArchive')
  const archive = createArchive()
  for (const part of parts) archive.add(toSafeFileName(`${part.name}.pdf`), part.pieces, { isPacked: true })
  return {
    success: true,
    result: archive.finish(),
    filename: toSafeFileName(`${name}.zip`),
    metadata: { files: parts.length },
  }
}

/** Whether making it smaller was worth while: a second run always finds a few bytes. */
export const isSmaller = (after: number, before: number): boolean => after < before * 0.99
