import { afterDeletion } from '@/data/sync/side-effects/afterDeletion'
import type { EffectHandler } from '@/data/sync/side-effects/drainSideEffects'
import { type BackupsRemoval, backupsRemovalKind } from './companions'
import { removeCloudBackups } from './conflictBackupCleanup'

export const sideEffects: Record<string, EffectHandler> = {
  [backupsRemovalKind]: afterDeletion((payload) => removeCloudBackups(payload as BackupsRemoval)),
}
