import { updateProject } from '@/core/projects'
import { getAppState } from '@/core/state'
import { queueCloudCopy } from '@/data/documents/services/cloudCopies'
import type { ProjectDocument } from '@/data/records/project-sections/documents'

const takeOver = (document: ProjectDocument, uid: string): ProjectDocument => ({
  ...document,
  uploaded_by: document.uploaded_by || uid,
  versions: document.versions?.map((version) => ({ ...version, uploaded_by: version.uploaded_by || uid })),
})

/** Uploads what nobody has uploaded yet, as far as its file is on this device and the project is one's own. */
export async function copyEarlierDocuments(uid: string): Promise<void> {
  for (const { id: projectId, ownerUid, documents = [] } of getAppState().projects) {
    if (ownerUid && ownerUid !== uid) continue
    for (const document of documents) {
      if (!document.file_path || document.uploaded_by) continue
      const copy = await queueCloudCopy(takeOver(document, uid), projectId)
      if (!copy.cloud_path) continue
      updateProject(
        projectId,
        (latest) => ({
          ...latest,
          documents: latest.documents?.map((one) =>
            one.id === document.id ? { ...takeOver(one, uid), ...copy } : one,
          ),
        }),
        { skipHistory: true },
      )
    }
  }
}
