const referenceStart = '{PENDING}:'

/** Finds the copy of a file that waits for its upload, by its key. */
type ReadPendingUpload = (blobKey: string) => Promise<Blob | null>

let readPendingUpload: ReadPendingUpload = async (blobKey) =>
  (await import('./side-effects/readPendingUpload')).readPendingUpload(blobKey)

/** Lets tests read waiting files from elsewhere. */
export function installPendingUploads(read: ReadPendingUpload): void {
  readPendingUpload = read
}

/** The address that a record holds while its file waits for the upload. */
export const toPendingUploadRef = (blobKey: string): string => referenceStart + blobKey

/** Whether an address stands for a file that is on this device alone. */
export const isPendingUploadRef = (reference: string): boolean => reference.startsWith(referenceStart)

/** Makes an address for the waiting file, which the caller releases; null when the file is no longer here. */
export async function resolvePendingUploadUrl(reference: string): Promise<string | null> {
  const blob = await readPendingUpload(reference.slice(referenceStart.length))
  return blob && URL.createObjectURL(blob)
}
