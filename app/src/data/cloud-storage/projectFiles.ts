import { getCurrentUid } from '@/data/auth'
import { enqueueSideEffect } from '@/data/sync/side-effects/queue'

/** Pictures of projects, and documents of shared ones, below the project's id. */
export const projectFileBucket = 'project-assets'
export const filesDeletionKind = 'project-files-delete'

export interface FilesDeletion {
  projectId: string
  uid: string
}

/** Deletes the files of a project that its owner has deleted for good, as soon as the server can be had. */
export async function deleteProjectFiles(projectId: string): Promise<void> {
  const uid = getCurrentUid()
  if (uid) await enqueueSideEffect(filesDeletionKind, { projectId, uid } satisfies FilesDeletion)
}
