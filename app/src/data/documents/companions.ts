/*
 * Lets a project's document files follow the project when it is copied, moved or removed, both in
 * private storage and in the cloud.
 */
import { getCurrentUid } from '@/data/auth'
import { hasPrivateFiles } from '@/data/persistence'
import { deletePrivateFolder } from '@/shared/services/privateFiles'
import { removeCloudFolder } from '../cloud-storage/removeFromCloud'
import type { Companions } from '../companions'
import { documentFolderOf } from './documentPaths'
import { documentBucket, findCloudCopy } from './services/cloudCopies'
import { copyDocumentFiles } from './services/documentFiles'

export const companions: Companions = {
  async copy({ from, to, isMoved }) {
    const failed = await copyDocumentFiles(from.documents ?? [], from.id, to.id)
    // Throwing here keeps the source folder: after a move in which even one file failed, the
    // deletion below is never reached.
    if (failed) throw new Error(`${failed} documents were not copied`)
    if (isMoved && (await hasPrivateFiles())) await deletePrivateFolder(documentFolderOf(from.id))
  },
  async remove({ id }, { reason }) {
    if (await hasPrivateFiles()) await deletePrivateFolder(documentFolderOf(id))
    // Cloud folders lie under the user's id, so with nobody signed in only the private files go.
    const uid = getCurrentUid()
    // What others need of a shared project lies with its other files.
    if (uid && reason !== 'elsewhere') await removeCloudFolder(documentBucket, `${uid}/${id}`)
  },
  findFile: findCloudCopy,
}
