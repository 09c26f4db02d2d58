import { usePreference } from '@/core/state'
import { readConflictCopyDays } from '@/data/storage-service/conflictBackupCleanup'

export const useConflictCopyDays = (): number =>
  readConflictCopyDays(usePreference<unknown>('conflictCopyDays', undefined))
