import type { SupabaseClient } from '@supabase/supabase-js'
import { loadWholeState } from '@/core/records'
import { filesNamedIn } from '@/core/records/namedFiles'
import { isUnfit } from '@/data/cloud-storage/isUnfit'
import { mirrorPlaceOf } from '@/data/cloud-storage/mirroredFiles'
import { uploadFile } from '@/data/cloud-storage/uploadFile'
import { documentBucket } from '@/data/documents/services/cloudCopies'
import { mediaTypeOf } from '@/data/documents/services/documentFiles'
import { paperPlaceOf } from '@/data/invoices/services/firstPapers'
import { readStoredFile } from '@/shared/services/privateFiles'
import { storageNames } from '@/shared/services/storageNames'
import { createBreather } from '@/shared/utils/inSlices'

interface CloudFile {
  bucket: string
  name: string
  /** The path among the private files. */
  path: string
}

/** Photos of own gear and of contacts keep their name on the device. */
const picture = /\/(gear-pictures|contact-pictures)\/([^"?\\]+)/g

function cloudFilesOf(record: object, uid: string): CloudFile[] {
  const pictures = Array.from(JSON.stringify(record).matchAll(picture), ([, bucket = '', name = '']) => ({
    bucket,
    name,
    path: `${storageNames.folders.images}/${name.split('/').at(-1)}`,
  }))
  const others = filesNamedIn(record).flatMap((path) => {
    const [folder, ...rest] = path.split('/')
    const isDocument = folder === storageNames.folders.documents && rest.length === 2
    const place = isDocument
      ? { bucket: documentBucket, name: `${uid}/${rest.join('/')}` }
      : (mirrorPlaceOf(path, uid) ?? paperPlaceOf(path, uid))
    return place ? [{ ...place, path }] : []
  })
  return [...pictures.filter(({ name }) => name.startsWith(`${uid}/`)), ...others]
}

/**
 * A withdrawn consent has emptied the cloud, but records go on naming what was there. What this device has of it goes
 * back to its place.
 */
export async function sendFilesAgain(client: SupabaseClient, uid: string): Promise<void> {
  const { data } = await client.rpc('list_my_files').throwOnError()
  const done = new Set((data as { bucket: string; name: string }[]).map(({ bucket, name }) => bucket + name))
  const breathe = createBreather()
  for (const value of Object.values((await loadWholeState())())) {
    for (const record of Array.isArray(value) ? value : []) {
      await breathe()
      if (typeof record !== 'object' || !record) continue // Some lists hold bare names, which name no file.
      for (const { bucket, name, path } of cloudFilesOf(record, uid)) {
        const file = done.has(bucket + name) ? null : await readStoredFile(path)
        done.add(bucket + name)
        if (!file) continue
        const options = { contentType: mediaTypeOf(path), upsert: true }
        const sent = await uploadFile(client.storage.from(bucket), name, file, options)
        if (sent.error && !isUnfit(sent.error)) throw sent.error
      }
    }
  }
}
