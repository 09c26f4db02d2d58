/*
 * Connects stored files with the records that describe them: adding, giving a new version and
 * deleting. The file is written first and the record built afterwards, so a failed write throws
 * before there is a record pointing to nothing. Lists that come in are not altered; the answer is
 * a new list, or the same one where there was nothing to delete.
 */
import type { DocumentVersion, ProjectDocument } from '@/data/records/project-sections/documents'
import { reportError } from '@/shared/services/logger'
import { generateId } from '@/shared/utils/generateId'
import { toSafeFileName } from '@/shared/utils/io/fileName'
import { nowIso } from '@/shared/utils/plain'
import { filesOf } from '../documentPaths'
import { documentTypeOf } from '../documentTypes'
import {
  DocumentError,
  deleteFromLocalStorage,
  expectValid,
  fitForStorage,
  mediaTypeOf,
  uploadToLocalStorage,
} from './documentFiles'

// Nothing here changes the project: callers put what they get into its newest state.

const mostVersions = 10

interface NewDocument {
  fileName: string
  fileType: string
  fileSize: number
  documentType: string
  folderId?: string
  filePath: string
  notes?: string
  uploadedBy?: string
}

export function createDocumentRecord({
  fileName,
  fileType,
  fileSize,
  documentType,
  folderId = '',
  filePath,
  notes = '',
  uploadedBy = '',
}: NewDocument): ProjectDocument {
  // One moment for all the time stamps, so the document and its first version agree exactly.
  const now = nowIso()
  const common = {
    file_path: filePath,
    cloud_path: '',
    file_size: fileSize,
    uploaded_at: now,
    uploaded_by: uploadedBy,
  }
  // The current file stands twice, on the document itself and as version 1 in its history. Later
  // versions keep both in step.
  return {
    ...common,
    id: generateId(),
    kind: 'file',
    file_name: toSafeFileName(fileName),
    file_type: fileType,
    document_type: documentTypeOf(documentType),
    folder_id: folderId,
    notes,
    updated_at: now,
    sync_status: 'local_only',
    version: 1,
    versions: [{ ...common, id: generateId(), version: 1 }],
  }
}

interface AddOptions {
  name?: string
  folderId?: string
  notes?: string
  uploadedBy?: string
}

/** Stores a file with the project, and answers the record for it. */
export async function addDocument(
  file: File,
  projectId: string,
  documentType: string,
  { name, folderId, notes, uploadedBy }: AddOptions = {},
): Promise<ProjectDocument> {
  // Judged before scaling: a picture of 12 MB is refused even if it would have fitted once made
  // smaller.
  expectValid(file)
  const { fileName, filePath, fileSize } = await uploadToLocalStorage(
    await fitForStorage(file),
    projectId,
    documentType,
  )
  return createDocumentRecord({
    fileName: name || fileName,
    fileType: mediaTypeOf(filePath),
    fileSize,
    documentType,
    folderId,
    filePath,
    notes,
    uploadedBy,
  })
}

/** The list with a new version of one document. Those beyond the tenth drop out; their files are the caller's. */
export async function uploadNewVersion(
  documents: readonly ProjectDocument[],
  documentId: string,
  file: File,
  projectId: string,
  uploadedBy = '',
): Promise<ProjectDocument[]> {
  const document = documents.find(({ id }) => id === documentId)
  if (!document) throw new DocumentError('missing', `Document ${documentId} not found`)
  // A link has no file that a version could replace.
  if (document.kind === 'link') throw new DocumentError('link', 'Link documents are not versioned')
  expectValid(file)
  const { filePath, fileSize } = await uploadToLocalStorage(
    await fitForStorage(file),
    projectId,
    document.document_type,
  )
  const now = nowIso()
  const added: DocumentVersion = {
    id: generateId(),
    version: (document.version ?? 1) + 1,
    file_path: filePath,
    cloud_path: '',
    file_size: fileSize,
    uploaded_at: now,
    uploaded_by: uploadedBy,
  }
  // Name, folder, notes and document type stay; everything that describes the file moves to the
  // new one. The cloud path is emptied because it belonged to the file before.
  const changed: ProjectDocument = {
    ...document,
    file_path: filePath,
    file_type: mediaTypeOf(filePath),
    file_size: fileSize,
    updated_at: now,
    version: added.version,
    versions: [...(document.versions ?? []), added].slice(-mostVersions),
    sync_status: 'local_only',
    cloud_path: '',
  }
  // Replaces the entry by identity; the other entries remain the same objects.
  return documents.map((entry) => (entry === document ? changed : entry))
}

/** Removes all files of a document for good, then answers the list without it. */
export async function deleteDocument(
  documents: readonly ProjectDocument[],
  documentId: string,
  projectId: string,
): Promise<readonly ProjectDocument[]> {
  const document = documents.find(({ id }) => id === documentId)
  if (!document) return documents
  // A failed deletion comes back as false and not as an exception, so it is reported, the other
  // files are still deleted, and the record goes all the same.
  await Promise.all(
    filesOf(document).map(async (path) => {
      if (await deleteFromLocalStorage(path, projectId)) return
      reportError({
        message: `Failed to delete file: ${path}`,
        source: 'projectDocumentService.deleteDocument',
      })
    }),
  )
  return documents.filter((entry) => entry !== document)
}
