import { serialsOf } from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { RentalItemComponent, RentalTransactionItem } from '@/data/records/rentalTransactions'
import { selectSerials } from './notes/scanning'
import { unitsInSums } from './pricing'

interface Row {
  gear_id?: string | null
  itemId?: string
  id?: string
}

/** The key by which notes, scans and papers address a line. */
export const buildRowKey = (row: Row, index: number, prefix = 'row'): string =>
  row.gear_id || row.itemId || row.id || `${prefix}-${index}`

/**
 * One key for each row, in their order. Always ask with all lines of the sub-rental, also for a partial note: the second
 * row of an item would get the key of the first where that one is missing.
 */
export function buildRowKeys(rows: readonly Row[], prefix = 'row'): string[] {
  const taken = new Set<string>()
  return rows.map((row, index) => {
    const base = buildRowKey(row, index, prefix)
    let key = base
    for (let count = 2; taken.has(key); count++) key = `${base}__${count}`
    taken.add(key)
    return key
  })
}

/** The key of each line, by its id. */
export function rowKeysByLine(lines: readonly RentalTransactionItem[]): ReadonlyMap<string, string> {
  const keys = buildRowKeys(lines)
  return new Map(lines.map(({ id }, index) => [id, keys[index] ?? id]))
}

/** Whole units of a line; a blanket is one. */
export const countLineUnits = (line: RentalTransactionItem): number => Math.floor(unitsInSums(line))

/** An id for each unit, as long as the quantity. */
export function unitIdsOf(line: RentalTransactionItem): string[] {
  const { id, unitIds = [] } = line
  return Array.from({ length: countLineUnits(line) }, (_, index) => unitIds[index] || `${id}:${index + 1}`)
}

/** The unit itself, where something is noted about no part of it. */
export const unitBodyId = 'body'

/** What has a condition in each unit of a line: the unit itself, and its parts. Without an id a part has its name. */
export const partsOfUnit = ({ name = '', components = [] }: RentalTransactionItem): RentalItemComponent[] => [
  { id: unitBodyId, name, quantity: 1 },
  ...components.map((part) => (part.id ? part : { ...part, id: part.name })),
]

export const gearIdOf = ({ gear_id, ownedGearId, owned_gear_id }: RentalTransactionItem): string =>
  gear_id || ownedGearId || owned_gear_id || ''

/**
 * The serial numbers that stand for a line until somebody scans others. Lines of the same item share them out in their
 * order: no unit is in two of them. Those that are `away` come last.
 */
export function serialsOfLine(
  line: RentalTransactionItem,
  lines: readonly RentalTransactionItem[],
  gear: OwnedGearItem | undefined,
  away: ReadonlySet<string> = new Set(),
): string[] {
  const all = gear ? serialsOf(gear) : []
  const serials = [...all.filter((serial) => !away.has(serial)), ...all.filter((serial) => away.has(serial))]
  if (!serials.length) return []
  const taken = lines
    .slice(
      0,
      lines.findIndex(({ id }) => id === line.id),
    )
    .filter((other) => gearIdOf(other) === gearIdOf(line))
    .reduce((sum, other) => sum + countLineUnits(other), 0)
  return selectSerials(line.unitIds, serials.slice(taken), countLineUnits(line))
}
