import { findGearBookedTwice } from '@/data/calendar'
import { isOutOfService } from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { Project } from '@/types'
import { gearIdOf } from '../noteRows'
import { linesOf } from '../pricing'
import { summarizeAllReturnConditions } from './returnConditions'

export interface ReturnFollowUp {
  itemId: string | null
  itemName: string
  condition: 'damaged' | 'missing'
  reasons: ('outOfService' | 'conflict' | 'notOwned')[]
}

interface FollowUpSources {
  tx: RentalTransaction
  ownedGear: readonly OwnedGearItem[]
  projects: readonly Project[]
  allTransactions: readonly RentalTransaction[]
}

/** What came back broken or not at all, and should not have gone out in the first place. */
export function buildReturnFollowUps({
  tx,
  ownedGear,
  projects,
  allTransactions,
}: FollowUpSources): ReturnFollowUp[] {
  const { perItem } = summarizeAllReturnConditions(tx)
  const issues = new Map(perItem.map((issue) => [`${issue.rowKey} ${issue.condition}`, issue]))
  if (!issues.size) return []
  const lines = new Map(linesOf(tx).map((line) => [line.id, line]))
  // The project that it was lent to uses the same gear on the same days.
  const others = projects.filter(({ id }) => id !== tx.linked_project_id)
  return [...issues.values()].flatMap(({ itemId = '', condition, rowKey }) => {
    const line = lines.get(itemId)
    if (!line) return []
    const gearId = gearIdOf(line)
    const item = ownedGear.find(({ id }) => id === gearId)
    const isTaken = () =>
      !!item &&
      findGearBookedTwice(others, [item], allTransactions).some(({ projectIds }) =>
        projectIds.includes(tx.id),
      )
    const reasons: ReturnFollowUp['reasons'] = item
      ? [
          ...(isOutOfService(item) ? (['outOfService'] as const) : []),
          ...(isTaken() ? (['conflict'] as const) : []),
        ]
      : ['notOwned']
    const itemName = line.name || gearId || rowKey
    return reasons.length ? [{ itemId: line.id, itemName, condition, reasons }] : []
  })
}
