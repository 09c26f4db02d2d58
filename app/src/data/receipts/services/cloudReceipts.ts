import { getCurrentUid } from '@/data/auth'
import { loadBackendClient } from '@/data/backendClient'
import { receiptNameOf } from '../receiptPaths'

/** Holds <owner>/<file>. */
export const receiptBucket = 'receipts'

/** A receipt that the person has added on another device. */
export async function findCloudReceipt(path: string): Promise<Blob | null> {
  const [name, uid] = [receiptNameOf(path), getCurrentUid()]
  if (!name || !uid) return null
  const client = await loadBackendClient()
  const answer = await client?.storage.from(receiptBucket).download(`${uid}/${name}`)
  return answer?.data ?? null
}
