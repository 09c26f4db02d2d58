import { getProjectAccess } from '@/core/collab'
import { updateProject } from '@/core/projects'
import { queueCloudCopy } from '@/data/documents/services/cloudCopies'
import { DocumentError, deleteFromLocalStorage } from '@/data/documents/services/documentFiles'
import { addDocument } from '@/data/documents/services/projectDocumentService'

interface Place {
  documentType?: string
  folderId?: string
  uploadedBy?: string
}

/** Stores a file among the papers of a project. It can't come back with Undo, so this is none of its steps. */
export async function keepDocument(
  projectId: string,
  file: File,
  { documentType = 'other', folderId = '', uploadedBy = '' }: Place,
): Promise<void> {
  // Before anything is stored: a refused paper would leave its file behind.
  if (!getProjectAccess(projectId).canEdit) throw new DocumentError('readOnly', 'Only read here')
  const added = await addDocument(file, projectId, documentType, { folderId, uploadedBy })
  const copy = await queueCloudCopy(added, projectId)
  const project = updateProject(
    projectId,
    (latest) => ({ ...latest, documents: [...(latest.documents ?? []), { ...added, ...copy }] }),
    { skipHistory: true },
  )
  if (!project?.documents?.some(({ id }) => id === added.id)) {
    await deleteFromLocalStorage(added.file_path ?? '', projectId)
    throw new DocumentError('readOnly', 'The project took no document')
  }
}
