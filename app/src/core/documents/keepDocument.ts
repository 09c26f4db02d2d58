import { updateProject } from '@/core/projects'
import { queueCloudCopy } from '@/data/documents/services/cloudCopies'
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
  const added = await addDocument(file, projectId, documentType, { folderId, uploadedBy })
  const copy = await queueCloudCopy(added, projectId)
  updateProject(
    projectId,
    (latest) => ({ ...latest, documents: [...(latest.documents ?? []), { ...added, ...copy }] }),
    { skipHistory: true },
  )
}
