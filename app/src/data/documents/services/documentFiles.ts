/*
 * Checks files, shrinks wide pictures and keeps the results in the browser's private file system,
 * one folder per project. A caller validates and fits a file first, then stores it and keeps the
 * returned reference in a record. Reading, deleting and copying turn that reference back into a
 * path, and do nothing for one that doesn't belong to the given project. Storing throws on
 * failure, whereas reading, deleting and copying report the error and answer with null, false or a
 * count.
 */
import type { ProjectDocument } from '@/data/records/project-sections/documents'
import { reportError } from '@/shared/services/logger'
import { deletePrivateFile, readPrivateFile, writePrivateFile } from '@/shared/services/privateFiles'
import { generateId } from '@/shared/utils/generateId'
import { safeStorageExtension } from '@/shared/utils/io/safeStorageExtension'
import { documentReference, filesOf, ownDocumentPath } from '../documentPaths'
import { documentTypeOf } from '../documentTypes'

const largestMegabytes = 10
const largestBytes = largestMegabytes * 1024 * 1024
const widestPicture = 1920

/** What may be stored. A file opens as what its ending says, whatever the record calls it. */
const mediaTypes: Readonly<Record<string, string>> = {
  pdf: 'application/pdf',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  png: 'image/png',
  webp: 'image/webp',
  gif: 'image/gif',
  doc: 'application/msword',
  docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  txt: 'text/plain',
  csv: 'text/csv',
}
const endings = Object.keys(mediaTypes).map((ending) => `.${ending}`)
export const acceptedDocuments = endings.join(',')

/** The file's own ending where that is allowed, else the usual one of its type. */
function storedEnding({ name, type }: File): string {
  // "Script.pdf" keeps pdf even if its type says text/html. A file "scan" of type application/pdf
  // gets pdf from its type, and image/jpeg without a usable ending gets jpg, the first key with
  // that type.
  const own = safeStorageExtension(name)
  // Looking at own keys only keeps an ending such as "constructor" from matching something
  // inherited.
  if (Object.hasOwn(mediaTypes, own)) return own
  return Object.keys(mediaTypes).find((ending) => mediaTypes[ending] === type) ?? 'txt'
}

export const mediaTypeOf = (reference: string): string =>
  mediaTypes[safeStorageExtension(reference)] ?? 'application/octet-stream'

/** The picture that a record names, for lists to show; null for other files, and for those of other places. */
export function pictureOf({ file_path = '' }: ProjectDocument, projectId: string): string | null {
  const isPicture = mediaTypeOf(file_path).startsWith('image/')
  return isPicture && ownDocumentPath(file_path, projectId) ? file_path : null
}

type Verdict = { valid: true } | { valid: false; error: string; reason: 'invalid' | 'size' | 'type' }

/**
 * The size is checked before the kind, so a file that breaks both rules is reported as too large.
 */
export function validateDocumentFile(file: unknown): Verdict {
  if (!(file instanceof File)) return { valid: false, reason: 'invalid', error: 'Invalid file object' }
  if (file.size > largestBytes) {
    return {
      valid: false,
      reason: 'size',
      error: `File too large. Maximum size is ${largestMegabytes}MB`,
    }
  }
  // Either sign is enough, because browsers leave the type empty for files they don't recognize.
  const isAllowed =
    Object.values(mediaTypes).includes(file.type) ||
    endings.some((ending) => file.name.toLowerCase().endsWith(ending))
  return isAllowed
    ? { valid: true }
    : { valid: false, reason: 'type', error: `File type not allowed. Allowed: ${endings.join(', ')}` }
}

/** Says which rule a file breaks. */
export class DocumentError extends Error {
  readonly reason: 'invalid' | 'size' | 'type' | 'missing' | 'link' | 'readOnly'

  constructor(reason: DocumentError['reason'], message: string) {
    super(message)
    this.reason = reason
  }
}

export function expectValid(file: File): void {
  const verdict = validateDocumentFile(file)
  if (!verdict.valid) throw new DocumentError(verdict.reason, verdict.error)
}

/** A picture no wider than that; whatever can't be drawn or written in its own format stays as it is. */
export async function downscaleImage(file: File, maxWidth: number): Promise<File> {
  // Without a DOM or a bitmap decoder, as in tests or workers, the file goes on unscaled.
  if (typeof document === 'undefined' || typeof createImageBitmap !== 'function') return file
  const picture = await createImageBitmap(file).catch(() => null)
  if (!picture || picture.width <= maxWidth) return file
  const canvas = document.createElement('canvas')
  canvas.width = maxWidth
  // The height shrinks by the same factor: 4000 by 3000 becomes 1920 by 1440.
  canvas.height = Math.round((picture.height * maxWidth) / picture.width)
  canvas.getContext('2d')?.drawImage(picture, 0, 0, canvas.width, canvas.height)
  // Frees the decoded pixels at once; it must come after drawing, as a closed bitmap can't be
  // drawn.
  picture.close()
  // The quality of 0.85 counts for JPEG and WebP; PNG is lossless and ignores it.
  const scaled = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, file.type, 0.85))
  // Browsers answer a PNG for formats that they can't write.
  if (!scaled || scaled.type !== file.type) return file
  // Name and type stay the same, so the ending chosen for storage is the same as for the unscaled
  // file.
  return new File([scaled], file.name, { type: file.type, lastModified: Date.now() })
}

const scaledTypes = ['image/jpeg', 'image/png', 'image/webp', 'image/gif']

export const fitForStorage = async (file: File): Promise<File> =>
  scaledTypes.includes(file.type) ? downscaleImage(file, widestPicture) : file

interface StoredFile {
  fileName: string
  filePath: string
  fileSize: number
}

export async function uploadToLocalStorage(
  file: File,
  projectId: string,
  documentType: string,
): Promise<StoredFile> {
  // Checked again although callers have done so, because the file that arrives here may be a
  // rescaled one.
  expectValid(file)
  // The stored name is made of the document type, a new id and an allowed ending. The user's own
  // file name never gets into the path, and two files of the same name don't overwrite each other.
  const filePath = documentReference(
    projectId,
    `${documentTypeOf(documentType)}_${generateId()}.${storedEnding(file)}`,
  )
  try {
    // Takes the new reference through the same check that reading uses, so nothing is written that
    // could not be found again.
    const path = ownDocumentPath(filePath, projectId)
    if (!path) throw new Error('Not a path for a document')
    await writePrivateFile(path, file)
  } catch (error) {
    reportError({
      message: 'Failed to upload document to local storage',
      error,
      context: { projectId, documentType, fileName: file.name },
      source: 'projectDocumentService',
    })
    // Passed on after the report, so that no record is made for a file that isn't there.
    throw error
  }
  return { fileName: file.name, filePath, fileSize: file.size }
}

/** A document's file; null for what is not on this device, and for what is no document of this project. */
export async function loadFromLocalStorage(reference: string, projectId: string): Promise<Blob | null> {
  const path = ownDocumentPath(reference, projectId)
  if (!path) return null
  try {
    const file = await readPrivateFile(path)
    // The type is set anew from the path's ending, whatever type the stored file reports.
    return file && new Blob([file], { type: mediaTypeOf(path) })
  } catch (error) {
    reportError({
      message: 'Failed to load document from local storage',
      error,
      context: { reference },
      source: 'projectDocumentService',
    })
    return null
  }
}

/**
 * False means either a reference from elsewhere or a failed deletion; only the second is reported
 * here.
 */
export async function deleteFromLocalStorage(reference: string, projectId: string): Promise<boolean> {
  const path = ownDocumentPath(reference, projectId)
  if (!path) return false
  try {
    await deletePrivateFile(path)
    return true
  } catch (error) {
    reportError({
      message: 'Failed to delete document from local storage',
      error,
      context: { reference },
      source: 'projectDocumentService',
    })
    return false
  }
}

/** Gives a copied project files of its own. Answers how many could not be copied. */
export async function copyDocumentFiles(
  documents: readonly ProjectDocument[],
  from: string,
  to: string,
): Promise<number> {
  let failed = 0
  for (const reference of documents.flatMap(filesOf)) {
    const source = ownDocumentPath(reference, from)
    // The third part of the path is the file name. It stays the same under the new project, which
    // is how the copied records find their files.
    const target = source && ownDocumentPath(documentReference(to, source.split('/')[2] as string), to)
    try {
      const file = source && (await readPrivateFile(source))
      // A reference without a file on this device is passed over and not counted as failed.
      if (file && target) await writePrivateFile(target, file)
    } catch (error) {
      // One failure doesn't stop the rest; the remaining files are still copied.
      failed += 1
      reportError({ message: 'A document was not copied', error, source: 'projectDocumentService' })
    }
  }
  return failed
}
