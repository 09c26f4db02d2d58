const referenceStart = '{PENDING}:'

/** Finds the copy of a file that waits for its upload, by its key. */
type ReadPendingUpload = (blobKey: string) => Promise<Blob | null>

let readPendingUpload: ReadPendingUpload = async (blobKey) =>
  (await import('./side-effects/readPendingUpload')).readPendingUpload(blobKey)

/** For tests. */
export function installPendingUploads(read: ReadPendingUpload): void {
  readPendingUpload = read
}

/** What stands in a record for a file that waits for its upload. */
export const toPendingUploadRef = (blobKey: string): string => referenceStart + blobKey

/** Whether an address means a file that is still on this device alone. */
export const isPendingUploadRef = (reference: string): boolean => reference.startsWith(referenceStart)

/** An address for the waiting copy, which the caller releases; null when it is no longer here. */
export async function resolvePendingUploadUrl(reference: string): Promise<string | null> {
  const blob = await readPendingUpload(reference.slice(referenceStart.length))
  return blob && URL.createObjectURL(blob)
}
