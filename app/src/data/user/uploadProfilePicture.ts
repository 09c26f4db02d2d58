import { loadBackendClient, loadBackendConfig } from '@/data/backendClient'
import { assertUploadableImage } from '@/data/cloud-storage/assertUploadableImage'
import { generateId } from '@/shared/utils/generateId'

const bucket = 'profile-pictures'

/** Puts a picture into the person's folder and answers its lasting address. */
export async function uploadProfilePicture(uid: string, picture: Blob): Promise<string> {
  assertUploadableImage(picture)
  const [client, backend] = await Promise.all([loadBackendClient(), loadBackendConfig()])
  if (!client || !backend) throw new TypeError('Network error: the server cannot be reached')
  const files = client.storage.from(bucket)
  const name = `${generateId()}.${picture.type === 'image/webp' ? 'webp' : 'jpg'}`
  const { error } = await files.upload(`${uid}/${name}`, picture, { contentType: picture.type })
  if (error) throw error
  // Browsers keep pictures by their address, so each upload has a new name. Older uploads are of no more use.
  const { data: known } = await files.list(uid)
  const older = (known ?? []).filter((file) => file.name !== name).map((file) => `${uid}/${file.name}`)
  if (older.length) await files.remove(older)
  return `${backend.backendUrl}/storage/v1/object/authenticated/${bucket}/${uid}/${name}`
}
