import { getAppState } from '@/core/state'
import { getOwnerUid, startAuth, subscribeToOwner } from '@/data/auth'

/** Papers that were added before their owner had an account get their copy in the cloud once somebody signs in. */
export default async function copyEarlierPapers(): Promise<void> {
  await startAuth()
  let copiedFor: string | null = null
  const copy = async () => {
    const uid = getOwnerUid()
    if (!uid || uid === copiedFor) return
    copiedFor = uid
    const hasEarlier = getAppState().projects.some(({ documents }) =>
      documents?.some(({ file_path, uploaded_by }) => file_path && !uploaded_by),
    )
    if (hasEarlier) await (await import('./copyEarlierDocuments')).copyEarlierDocuments(uid)
  }
  subscribeToOwner(() => void copy())
  await copy()
}
