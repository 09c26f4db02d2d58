import type { SupabaseClient } from '@supabase/supabase-js'
import { needBackendClient } from '@/data/backendClient'
import { registerProject } from '@/data/collab/collabProjectMembership'
import { afterDeletion } from '@/data/sync/side-effects/afterDeletion'
import type { EffectHandler } from '@/data/sync/side-effects/drainSideEffects'
import { removeFromBucket } from '@/data/sync/side-effects/removeFromBucket'
import { readStoredFile } from '@/shared/services/privateFiles'
import { type MirrorUpload, mirrorRemovalKind, mirrorUploadKind } from './mirroredFiles'
import { type FilesDeletion, filesDeletionKind, projectFileBucket } from './projectFiles'
import { type FolderRemoval, folderRemovalKind } from './removeFromCloud'
import { uploadFile } from './uploadFile'

const mostAtOnce = 1000

/** Folders exist as long as something is in them. */
async function removeFolder(client: SupabaseClient, { bucket, folder }: FolderRemoval): Promise<void> {
  const files = client.storage.from(bucket)
  for (;;) {
    const { data, error } = await files.list(folder, { limit: mostAtOnce })
    if (error) throw error
    for (const { id, name } of data) {
      if (!id) await removeFolder(client, { bucket, folder: `${folder}/${name}` })
    }
    const names = data.flatMap(({ id, name }) => (id ? `${folder}/${name}` : []))
    const removed = names.length ? await files.remove(names) : null
    if (removed?.error) throw removed.error
    // Whoever may only read the files would go on for ever.
    if (removed && removed.data?.length === 0) throw new Error(`The files in ${folder} can't be removed`)
    if (data.length < mostAtOnce) return
  }
}

async function removeProject(payload: unknown): Promise<void> {
  const { projectId, uid } = payload as FilesDeletion
  const client = await needBackendClient()
  // Sharing may have ended already, and with it the right to the files.
  await registerProject(client, projectId, uid)
  await removeFolder(client, { bucket: projectFileBucket, folder: projectId })
  // Together with its record: else the owner's other devices would bring it back.
  await client.rpc('delete_shared_project', { project: projectId }).throwOnError()
}

/** What was deleted here since then is not sent. */
async function sendMirrored(payload: unknown): Promise<void> {
  const { bucket, path, target } = payload as MirrorUpload
  const file = await readStoredFile(path)
  if (!file) return
  const files = (await needBackendClient()).storage.from(bucket)
  // The type follows from the name: not every browser says what a private file is.
  const type = path.endsWith('.pdf') ? 'application/pdf' : 'image/jpeg'
  const { error } = await uploadFile(files, target, file, { contentType: type, upsert: true })
  if (error) throw error
}

export const sideEffects: Record<string, EffectHandler> = {
  [mirrorUploadKind]: sendMirrored,
  [mirrorRemovalKind]: (payload, attempt) => {
    const { bucket, target } = payload as Omit<MirrorUpload, 'path'>
    return removeFromBucket(bucket)({ path: target }, attempt)
  },
  [filesDeletionKind]: afterDeletion(removeProject),
  [folderRemovalKind]: async (payload) => removeFolder(await needBackendClient(), payload as FolderRemoval),
}
