import { dropUploads, enqueueSideEffect } from '@/data/sync/side-effects/queue'

export const folderRemovalKind = 'cloud-folder-delete'

export interface FolderRemoval {
  bucket: string
  folder: string
}

/**
 * Deletes a folder in the cloud with all that is in it, as soon as the server can be had. What still waits to be sent
 * there stays away.
 */
export async function removeCloudFolder(bucket: string, folder: string): Promise<void> {
  await dropUploads(bucket, folder)
  await enqueueSideEffect(folderRemovalKind, { bucket, folder } satisfies FolderRemoval)
}
