import { keepPicture } from '@/data/cloud-storage/keepPicture'
import { readPrivateFile } from '@/shared/services/privateFiles'
import { throughSteps } from '@/shared/utils/inSlices'
import { receiptKeysOf, receiptPath } from './namedReceipts'
import { pathOfReference, referenceSteps } from './opfsImages'

/** Brings files that lie in the cloud alone onto this device: the worker that packs them asks no server. */
export async function fetchReferencedFiles(state: object, signal?: AbortSignal): Promise<void> {
  // What can't be had now is left out.
  const fetchFile = (path: string) => readPrivateFile(path).catch(() => null)
  for (const [reference, name] of await throughSteps(referenceSteps(state), signal)) {
    signal?.throwIfAborted()
    const path = pathOfReference(reference)
    if (name !== reference) await keepPicture(name)
    else if (path) await fetchFile(path.includes('/') ? path : `images/${path}`)
  }
  for (const key of receiptKeysOf(state)) {
    signal?.throwIfAborted()
    await fetchFile(receiptPath(key))
  }
}
