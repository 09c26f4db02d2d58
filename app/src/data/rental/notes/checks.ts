import type { ReturnCondition } from '@/data/records/checklistTemplates'
import type { DeliveryReturnNote, NoteRowCheck } from '@/data/records/rentalTransactions'
import { unitBodyId } from '../noteRows'
import type { NoteRow } from './noteSheet'

type Checks = NonNullable<DeliveryReturnNote['checkedItems']>

interface PartCheck {
  unitId: string
  /** The part's id; without it the unit itself is meant. */
  partId?: string
  /** Nothing takes back what was noted. */
  condition: ReturnCondition | undefined
}

/** Notes the condition of one unit or part. All others stay as they are, so that two phones can fill one note. */
export function withPartCondition(
  checks: Checks | undefined,
  row: NoteRow,
  { unitId, partId = unitBodyId, condition }: PartCheck,
): Checks {
  const { isChecked, ...check }: NoteRowCheck = checks?.[row.key] ?? {}
  const units = { ...check.unitsByUnitId }
  // The box of the whole row stood for each of its units: one that is taken back leaves the others ticked.
  if (isChecked && !condition) {
    for (const { id } of row.units) units[id] ??= { componentsByCmpId: { [unitBodyId]: { condition: 'ok' } } }
  }
  const { [partId]: _, ...parts } = units[unitId]?.componentsByCmpId ?? {}
  if (condition) parts[partId] = { condition }
  const serial = row.units.find(({ id }) => id === unitId)?.serial
  if (Object.keys(parts).length) units[unitId] = { componentsByCmpId: parts, ...(serial && { serial }) }
  else delete units[unitId]
  const box = isChecked && condition ? { isChecked } : {}
  return { ...checks, [row.key]: { ...check, ...box, unitsByUnitId: units } }
}

/** The box of a row ticks all its units at once, or none. What is damaged or missing stays noted. */
export function withRowChecked(checks: Checks | undefined, row: NoteRow, isChecked: boolean): Checks {
  const { isChecked: _, ...check }: NoteRowCheck = checks?.[row.key] ?? {}
  if (isChecked) return { ...checks, [row.key]: { ...check, isChecked } }
  const units = Object.entries(check.unitsByUnitId ?? {}).filter(([, { componentsByCmpId = {} }]) =>
    Object.values(componentsByCmpId).some(({ condition }) => condition !== 'ok'),
  )
  return { ...checks, [row.key]: { ...check, unitsByUnitId: Object.fromEntries(units) } }
}

/** Puts one unit in the place of another. */
export function withSwappedUnit(
  checks: Checks | undefined,
  row: NoteRow,
  { from, to }: { from: string; to: string },
): Checks {
  // Where the box of the row stood for all units, each is ticked by itself from now on.
  const single = withPartCondition(checks, row, { unitId: from, condition: undefined })
  const { [from]: _, ...units } = single[row.key]?.unitsByUnitId ?? {}
  const rest = { ...single, [row.key]: { ...single[row.key], unitsByUnitId: units } }
  return withPartCondition(rest, row, { unitId: to, condition: 'ok' })
}
