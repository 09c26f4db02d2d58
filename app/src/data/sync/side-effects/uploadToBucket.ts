import type { SupabaseClient } from '@supabase/supabase-js'
import { uploadFile } from '@/data/cloud-storage/uploadFile'

export interface StorageUploadPayload {
  blobKey: string
  bucket: string
  path: string
  options: object
  signedUrlExpiresIn: number
}

/** Writes a file into a bucket of the backend and answers its address. A repeated upload replaces the first. */
export async function uploadToBucket(
  client: Pick<SupabaseClient, 'storage'>,
  file: Blob,
  { bucket, path, options, signedUrlExpiresIn }: Omit<StorageUploadPayload, 'blobKey'>,
): Promise<string> {
  const files = client.storage.from(bucket)
  const { error } = await uploadFile(files, path, file, { ...options, upsert: true })
  if (error) throw error
  if (!signedUrlExpiresIn) return files.getPublicUrl(path).data.publicUrl
  const signed = await files.createSignedUrl(path, signedUrlExpiresIn)
  if (signed.error) throw signed.error
  return signed.data.signedUrl
}
