import type { GearCondition, OwnedGearItem } from '@/data/records/ownedGear'
import { nowIso } from '@/shared/utils/plain'
import { conditionOf } from './ownedGear'

/**
 * Another condition, with its line in the log. `since` names the line that the same look at the item has begun: whoever
 * tries one level after the other writes one line, and none when it ends where it began.
 */
export function withCondition(
  item: OwnedGearItem,
  to: GearCondition,
  { notes = '', since }: { notes?: string; since?: string } = {},
): Pick<OwnedGearItem, 'condition' | 'condition_log'> {
  const log = item.condition_log ?? []
  const begun = log.find(({ id }) => id === since)
  const from = begun?.from ?? conditionOf(item)
  const others = log.filter((entry) => entry !== begun)
  const entry = {
    id: begun?.id ?? since ?? String(Date.now()),
    from,
    to,
    date: nowIso(),
    notes: begun?.notes || notes,
  }
  return { condition: to, condition_log: from === to ? others : [...others, entry] }
}
