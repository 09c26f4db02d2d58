import { syncDb } from '../syncDb'

/** The file that waits for its upload; null once it is gone. */
export async function readPendingUpload(blobKey: string): Promise<Blob | null> {
  const upload = await (await syncDb.open()).get('pendingUploads', blobKey)
  return upload ? new Blob([upload.blob], { type: upload.contentType }) : null
}
