import { useEffect, useMemo, useSyncExternalStore } from 'react'
import { entityIds } from '@/data/collab/fieldGroups/entityIds'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { personColor } from '@/shared/components'
import { useJoinedRoom } from '@/shared/hooks/collab/useProjectRoom'
import { subscribeToNothing } from '@/shared/utils/subscribeToNothing'
import type { PlanColor } from './drawing/palette'

const nobody: ReadonlyMap<string, PlanColor> = new Map()
const lockOf = entityIds.floorPlanNode

/**
 * Things that somebody else has in hand on another page, with that person's colour. What is chosen here alone is held for
 * the others in turn.
 */
export function usePlanHolds(
  nodes: readonly FloorPlanNode[],
  selected: ReadonlySet<string>,
): ReadonlyMap<string, PlanColor> {
  const room = useJoinedRoom()
  const locks = room?.canEdit ? room.locks : null
  const ledger = useSyncExternalStore(locks?.subscribe ?? subscribeToNothing, () => locks?.getLedger())
  const [single] = selected.size === 1 ? selected : []
  const record = nodes.find(({ id }) => id === single)
  useEffect(() => {
    // A lock ends soon after the last edit: each new one holds it again.
    if (record) locks?.claim(lockOf(record.id))
  }, [locks, record])
  useEffect(() => () => void (single && locks?.release(lockOf(single))), [locks, single])
  return useMemo(() => {
    if (!locks || !ledger?.size) return nobody
    const held = nodes.flatMap(({ id }): [string, PlanColor][] => {
      const uid = locks.findHolder(lockOf(id))?.uid
      const [, token] = (uid && /--v2-([\w-]+)/.exec(personColor(uid))) || []
      return token ? [[id, token as PlanColor]] : []
    })
    return held.length ? new Map(held) : nobody
  }, [locks, ledger, nodes])
}
