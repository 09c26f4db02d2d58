import { keepPicture } from '@/data/cloud-storage/keepPicture'
import { readPrivateFile } from '@/shared/services/privateFiles'
import { showToast } from '@/shared/services/showToast'
import { throughSteps } from '@/shared/utils/inSlices'
import { isRecord } from '@/shared/utils/plain'
import { receiptKeysOf, receiptPath } from './namedReceipts'
import { pathOfReference, referenceSteps } from './opfsImages'
import { storageText } from './storageTexts'

const isDeleted = (record: unknown) => isRecord(record) && Boolean(record.deleted || record.deletedAt)

/** Deleted records stay in their lists, and name files that may be gone for good. */
const withoutDeleted = (state: object) =>
  Object.values(state).map((list) => (Array.isArray(list) ? list.filter((one) => !isDeleted(one)) : list))

/**
 * Brings files that lie in the cloud alone onto this device: the worker that packs them asks no server. What can't be had
 * now is left out of the backup, and whoever saves it is told.
 */
export async function fetchReferencedFiles(state: object, signal?: AbortSignal): Promise<void> {
  const fetchFile = (path: string) => readPrivateFile(path).catch(() => null)
  const missingPictures: string[] = []
  for (const [reference, name] of await throughSteps(referenceSteps(state), signal)) {
    signal?.throwIfAborted()
    const path = pathOfReference(reference)
    if (!path) continue
    const isInCloud = name !== reference
    const file = isInCloud
      ? await keepPicture(name)
      : await fetchFile(path.includes('/') ? path : `images/${path}`)
    if (!file) missingPictures.push(reference)
  }
  let isWhole = true
  for (const key of receiptKeysOf(state)) {
    signal?.throwIfAborted()
    if (!(await fetchFile(receiptPath(key)))) isWhole = false
  }
  if (missingPictures.length) {
    const wanted = await throughSteps(referenceSteps(withoutDeleted(state)), signal)
    if (missingPictures.some((reference) => wanted.has(reference))) isWhole = false
  }
  if (!isWhole) showToast({ type: 'warning', message: storageText('filesNotFetched'), duration: 12_000 })
}
