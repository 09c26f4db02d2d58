import { alternativeText, ruleNamesIn, withoutRuleMarkers, withQuantity } from '@/data/projects'
import type { GearItem } from '@/types'

export type RowGroup =
  { type: 'set'; setId: string; setName: string; items: GearItem[] } | { type: 'item'; items: [GearItem] }

/** A row that stands for several of the same name. */
export interface MergedRow extends GearItem {
  _mergedSourceIds?: string[]
  _mergedRuleNames?: string[]
}

/** Consecutive rows of one gear set form a group; every other row stands alone. */
export function groupGearSets(items: readonly GearItem[] | null | undefined): RowGroup[] {
  const groups: RowGroup[] = []
  for (const item of Array.isArray(items) ? (items as GearItem[]) : []) {
    const last = groups.at(-1)
    if (!item._gearSetId) groups.push({ type: 'item', items: [item] })
    else if (last?.type === 'set' && last.setId === item._gearSetId) last.items.push(item)
    else {
      groups.push({
        type: 'set',
        setId: item._gearSetId,
        setName: item._gearSetName || 'Gear Set',
        items: [item],
      })
    }
  }
  return groups
}

const unitsOf = (item: GearItem): number => Number(item.quantity) || 1

/** The cameras of a row's units, with a slot for each unit. */
function cameraSlots(item: GearItem) {
  const { cameraAssignments, cameraAssignment } = item
  const references = Array.isArray(cameraAssignments)
    ? cameraAssignments
    : cameraAssignment
      ? [cameraAssignment]
      : []
  const count = Math.max(1, Math.trunc(unitsOf(item)))
  const slots = Array.from({ length: count }, (_, unit) => references[unit] || null)
  return { slots, hasCameras: references.length > 0 }
}

function ruleNames(item: GearItem): string[] {
  const names = [item.addedByRuleName, item._addedByRuleName].map((name) =>
    typeof name === 'string' ? name.trim() : '',
  )
  return [...names.filter(Boolean), ...ruleNamesIn(item.details), ...ruleNamesIn(item.notes)]
}

function mergeDuplicateRows(sources: readonly GearItem[]): MergedRow {
  const [first, ...others] = sources as [GearItem, ...GearItem[]]
  if (!others.length) return first
  const { cameraAssignments: _, ...row } = first
  const cameras = sources.map(cameraSlots)
  const rules = [...new Set(sources.flatMap(ruleNames))]
  return {
    ...withQuantity(
      row,
      sources.reduce((sum, item) => sum + unitsOf(item), 0),
    ),
    _mergedSourceIds: sources.map(({ id }) => id),
    ...(cameras.some(({ hasCameras }) => hasCameras) && {
      cameraAssignments: cameras.flatMap(({ slots }) => slots),
    }),
    ...(rules.length && { _mergedRuleNames: rules }),
  }
}

function mergeBy(items: readonly GearItem[], keyOf: (item: GearItem) => string | null): GearItem[][] {
  const entries = new Map<unknown, GearItem[]>()
  for (const item of items) {
    const key = keyOf(item) ?? item // rows without a key stay single
    const entry = entries.get(key)
    if (entry) entry.push(item)
    else entries.set(key, [item])
  }
  return [...entries.values()]
}

const nameKey = (item: GearItem) =>
  String(item.name ?? '')
    .trim()
    .toLowerCase() || null

/** What the reader learns of an item beside its name. */
export const itemDetails = (item: GearItem): string =>
  withoutRuleMarkers(item.details) || withoutRuleMarkers(item.notes)

/** A set stands where its first row does, as on screen: other rows may have come between. */
const withSetsTogether = (items: readonly GearItem[]): GearItem[] =>
  mergeBy(items, ({ _gearSetId }) => _gearSetId || null).flat()

export interface PrintedRow {
  item: MergedRow
  /** The rows of the gear list that it stands for. */
  sources: GearItem[]
}

export type PrintedGroup = { setName?: string; rows: PrintedRow[] }

/**
 * The rows of a category as they are printed: gear sets together, equal rows added up. Rows that share a name
 * but not their details or provider stay apart; else the reader would miss the other cable's length.
 */
export function arrangeRows(
  items: readonly GearItem[],
  providerOf: (item: GearItem) => string | null,
): PrintedGroup[] {
  const same = (item: GearItem) => {
    const name = nameKey(item)
    const provider = providerOf(item)
    return name && provider !== null
      ? JSON.stringify([name, itemDetails(item), item.status ?? 'needed', provider, alternativeText(item)])
      : null
  }
  const rowsOf = (list: GearItem[]) =>
    mergeBy(list, same).map((sources): PrintedRow => ({ item: mergeDuplicateRows(sources), sources }))
  const groups = groupGearSets(withSetsTogether(items))
  const looseRows = rowsOf(groups.flatMap((group) => (group.type === 'item' ? group.items : [])))
  const rowByFirst = new Map(looseRows.map((row) => [row.sources[0], row]))
  return groups.flatMap((group): PrintedGroup[] => {
    if (group.type === 'set') return [{ setName: group.setName, rows: rowsOf(group.items) }]
    const row = rowByFirst.get(group.items[0])
    rowByFirst.delete(group.items[0])
    return row ? [{ rows: [row] }] : [] // else it was added to an earlier row
  })
}
