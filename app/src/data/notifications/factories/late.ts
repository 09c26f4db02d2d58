/*
 * Tells of a late edit under an id ending in the current milliseconds, so later edits of one
 * record stay separate.
 */
import type { LateEdit } from '../words/late'
import { tell } from './tell'

export const notifyLateEdit = (
  event: LateEdit,
  { entityType, entityId, route }: { entityType: string; entityId: string; route: string },
) =>
  tell('late_edit', event, {
    id: `sync_late_${entityType}_${entityId}_${Date.now()}`,
    metadata: { entityType, entityId, route },
  })
