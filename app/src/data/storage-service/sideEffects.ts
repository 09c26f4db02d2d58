import type { EffectHandler } from '@/data/sync/side-effects/drainSideEffects'
import { type BackupsRemoval, backupsRemovalKind } from './companions'
import { removeCloudBackups } from './conflictBackupCleanup'

export const sideEffects: Record<string, EffectHandler> = {
  [backupsRemovalKind]: (payload) => removeCloudBackups(payload as BackupsRemoval),
}
