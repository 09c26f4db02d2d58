import type { GearCondition, OwnedGearItem } from '@/data/records/ownedGear'
import { nowIso } from '@/shared/utils/plain'
import { createBaselineVersion, findBaseline, migrateLegacyScratchSheetState } from './conditionVersions'
import { conditionOf } from './ownedGear'

/**
 * The item in another condition, with its line in the log. `since` names the line that the same look at the item has
 * begun: whoever tries one level after the other writes one line, and none when it ends where it began.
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

/** The item without the change that one look at it has brought; what was changed after it stays. */
export function withoutCondition(item: OwnedGearItem, since: string): OwnedGearItem {
  const log = item.condition_log ?? []
  const entry = log.find(({ id }) => id === since)
  if (!entry) return item
  const isLast = log.at(-1) === entry && item.condition === entry.to
  return {
    ...item,
    condition_log: log.filter((other) => other !== entry),
    ...(isLast && { condition: entry.from }),
  }
}

const diagrams: Readonly<Record<string, 'lens' | 'monitor'>> = {
  lenses: 'lens',
  monitors: 'monitor',
  video_assist: 'monitor',
  viewfinders: 'monitor',
}

/** The drawing on which the scratches of an item are marked, by its category; null where it has none. */
export const diagramTypeOf = (category: string): 'lens' | 'monitor' | null =>
  Object.hasOwn(diagrams, category) ? (diagrams[category] ?? null) : null

/** The note of a reset. It stands in the record in English; screens say it in the user's language. */
export const resetNote = 'Condition Reset (new baseline captured)'

/** A new baseline without any marks, as after a repair. The earlier sheets stay as its history. */
export function archiveCondition(
  item: OwnedGearItem,
  { uid, category }: { uid: string; category: string },
): Partial<OwnedGearItem> {
  // The single sheet of older versions, which is emptied here.
  const single = findBaseline(item) ? null : migrateLegacyScratchSheetState(item)
  return {
    condition: 'mint',
    condition_log: [
      ...(item.condition_log ?? []),
      {
        id: String(Date.now()),
        from: conditionOf(item),
        to: 'mint',
        date: nowIso(),
        notes: resetNote,
      },
    ],
    scratch_sheet_versions: [
      ...(item.scratch_sheet_versions ?? []),
      ...(single ? [single] : []),
      createBaselineVersion({ uid }),
    ],
    scratch_sheet_state: {
      diagramState: { type: diagramTypeOf(category), markers: [] },
      signatures: { ac: null, manager: null, renter: null },
      mergedScanDataUrl: null,
    },
  }
}
