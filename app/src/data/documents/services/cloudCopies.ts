import { getCurrentUid } from '@/data/auth'
import { loadBackendClient } from '@/data/backendClient'
import type { ProjectDocument } from '@/data/records/project-sections/documents'
import { enqueueSideEffect, enqueueStorageUpload } from '@/data/sync/side-effects/queue'
import { reportWarn } from '@/shared/services/logger'
import { storageNames } from '@/shared/services/storageNames'
import { filesOf, ownDocumentPath } from '../documentPaths'
import { loadFromLocalStorage } from './documentFiles'

export const documentBucket = 'project-documents'
export const deletionKind = 'project-document-delete'

/** The path below the person who added the file. Nobody else reads it: members have copies of their own. */
function cloudPathOf(reference: string, uploadedBy: string, projectId: string): string | null {
  const file = ownDocumentPath(reference, projectId)?.split('/')[2]
  return file && /^[\w-]+$/.test(uploadedBy) ? `${uploadedBy}/${projectId}/${file}` : null
}

const uploaderOf = ({ versions, uploaded_by }: Partial<ProjectDocument>, reference: string): string =>
  versions?.find(({ file_path }) => file_path === reference)?.uploaded_by ?? uploaded_by ?? ''

/** Answers what the record says of a copy that is on its way; nothing for people without an account. */
export async function queueCloudCopy(
  document: ProjectDocument,
  projectId: string,
): Promise<Pick<ProjectDocument, 'cloud_path' | 'pendingClientToken'>> {
  const { file_path = '' } = document
  const path = cloudPathOf(file_path, uploaderOf(document, file_path), projectId)
  const blob = path && (await loadFromLocalStorage(file_path, projectId))
  if (!blob) return {}
  try {
    const { reference, clientToken } = await enqueueStorageUpload({ blob, bucket: documentBucket, path })
    return { cloud_path: reference, pendingClientToken: clientToken }
  } catch (error) {
    reportWarn({ message: 'A document stays on this device', error, source: 'queueCloudCopy' })
    return {}
  }
}

/** A file that the person has added on another device. */
export async function findCloudCopy(path: string): Promise<Blob | null> {
  const [root, projectId, file, ...rest] = path.split('/')
  const uid = getCurrentUid()
  if (root !== storageNames.folders.documents || !file || rest.length || !uid) return null
  const client = await loadBackendClient()
  const answer = await client?.storage.from(documentBucket).download(`${uid}/${projectId}/${file}`)
  return answer?.data ?? null
}

export interface PaperDeletion {
  /** Among the person's own papers, where they have added it. */
  path?: string
  /** Where members of a shared project find the paper. */
  sharedPath?: string
}

/** Deletes copies in the cloud once the server can be had; after the uploads, which stand before it in the queue. */
export async function deleteCloudCopies(
  document: ProjectDocument,
  projectId: string,
  files: readonly string[] = filesOf(document),
): Promise<void> {
  const uid = getCurrentUid()
  if (!uid) return
  for (const file of files) {
    const path = cloudPathOf(file, uploaderOf(document, file), projectId)
    const sharedPath = `${projectId}/${ownDocumentPath(file, projectId)}`
    if (path) {
      await enqueueSideEffect(deletionKind, {
        ...(path.startsWith(`${uid}/`) && { path }),
        sharedPath,
      } satisfies PaperDeletion)
    }
  }
}
