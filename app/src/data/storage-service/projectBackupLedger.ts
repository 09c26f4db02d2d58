import { readFromOpfsFile, writeCompressedOpfsFile } from '@/data/persistence'
import { reportWarn } from '@/shared/services/logger'
import { storageNames } from '@/shared/services/storageNames'
import { isRecord } from '@/shared/utils/plain'

/** What each project held when its last cloud backup was confirmed. */
interface CloudBackupLedger {
  uid: string
  hashes: Record<string, string>
}

const { cloudLedger } = storageNames.backupFiles
let ledger: CloudBackupLedger | null = null
let loading: Promise<void> | null = null
let isChanged = false

async function readLedger(uid: string): Promise<void> {
  const next: CloudBackupLedger = { uid, hashes: {} }
  try {
    const stored: unknown = (await readFromOpfsFile(cloudLedger))?.payload
    if (isRecord(stored) && stored.uid === uid && isRecord(stored.hashes))
      next.hashes = { ...(stored.hashes as Record<string, string>) }
  } catch (error) {
    reportWarn({
      message: 'Cloud backup ledger read failed — treating as empty (one extra upload cycle)',
      error,
      source: 'projectBackupLedger.loadCloudBackupLedger',
    })
  }
  ledger = next
  isChanged = false
}

/** The ledger of this user; callers at the same time share one reading. */
export async function loadCloudBackupLedger(uid: string): Promise<CloudBackupLedger> {
  while (ledger?.uid !== uid) {
    loading ??= readLedger(uid).finally(() => {
      loading = null
    })
    await loading
  }
  return ledger
}

export function noteCloudBackup(uid: string, projectId: string, hash: string): void {
  if (ledger?.uid !== uid) return
  ledger.hashes[projectId] = hash
  isChanged = true
}

export async function saveCloudBackupLedger(): Promise<void> {
  if (!ledger || !isChanged) return
  isChanged = false
  await writeCompressedOpfsFile(cloudLedger, ledger)
}
