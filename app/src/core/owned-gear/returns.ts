import type { Changes } from '@/data/changes'
import { withCondition, withoutCondition } from '@/data/owned-gear'
import { type GearCondition, type OwnedGearItem, ownedGear } from '@/data/records/ownedGear'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { nowIso } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'
import { getRecord, getRecords, inOneStep } from '../records'
import { changeWearLog, updateOwnedGear } from '.'

const apart = { isAutomatic: true }

/** An own item that a return has found broken, or not at all. */
export interface FoundDamage {
  gearId: string
  condition: 'damaged' | 'missing'
}

/** Devices that close the same return write one line. */
const conditionEntryId = (returnId: string, gearId: string) =>
  stableId(`condition after ${returnId} ${gearId}`)

/** Id of the wear that the return checklist of a project notes, which knows no units. */
export const projectWearId = (projectId: string, gearId: string) =>
  stableId(`return of ${projectId} ${gearId}`)

export const returnSeverities = { damaged: 'moderate', missing: 'severe' } as const

/** Notes what the return checklist of a project says. What a sub-rental of that project has noted stands there already. */
export const noteProjectReturn = (
  { id, name }: { id: string; name: string },
  found: readonly FoundDamage[],
): Changes =>
  inOneStep(() => {
    const rentals = new Set(
      getRecords(rentalTransactions).flatMap((rental) => (rental.linked_project_id === id ? rental.id : [])),
    )
    for (const { gearId, condition } of found) {
      const log = getRecord(ownedGear, gearId)?.wear_log ?? []
      if (log.some(({ source }) => source?.transactionId && rentals.has(source.transactionId))) continue
      const entry = {
        id: projectWearId(id, gearId),
        date: nowIso(),
        severity: returnSeverities[condition],
        description: name,
        componentId: null,
        source: { kind: 'return' as const },
      }
      changeWearLog(gearId, { add: [entry] })
    }
  }, apart)

/** The return is open again, or something has turned up. */
export const takeBackProjectReturn = (projectId: string, found: readonly FoundDamage[]): Changes =>
  inOneStep(() => {
    for (const { gearId } of found) changeWearLog(gearId, { takeBack: [projectWearId(projectId, gearId)] })
    takeBackCondition(projectId, found)
  }, apart)

export interface StateAfterReturn {
  gearId: string
  to: GearCondition
  /** The item is gone: nobody can be given it any more. */
  isLost: boolean
}

/** Notes in which condition items are since a return. Said once more, it changes the same line of their log. */
export const setConditionAfter = (returnId: string, states: readonly StateAfterReturn[]): Changes =>
  inOneStep(() => {
    for (const { gearId, to, isLost } of states) {
      updateOwnedGear([gearId], (item): OwnedGearItem => {
        const since = conditionEntryId(returnId, gearId)
        return { ...item, ...withCondition(item, to, { since }), ...(isLost && { status: 'lost' }) }
      })
    }
  }, apart)

export const takeBackCondition = (returnId: string, found: readonly FoundDamage[]): Changes =>
  inOneStep(() => {
    for (const { gearId, condition } of found) {
      updateOwnedGear([gearId], (item): OwnedGearItem => {
        const before = withoutCondition(item, conditionEntryId(returnId, gearId))
        const isFound = condition === 'missing' && item.status === 'lost'
        return isFound ? { ...before, status: 'available' } : before
      })
    }
  }, apart)
