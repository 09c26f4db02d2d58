import { isWordedByRule, slotsOf, withNeededQuantity, withSlots } from '@/data/projects'
import { nameKey } from '@/shared/utils/shape'
import type { GearItem } from '@/types'
import { cameraLabels, type KeptReason, rowNames, type SurplusUnits } from './dedupeSuggestions'

/** Rules give each reason a line of its own. */
export const linesOf = (notes = ''): string[] => notes.split('\n').filter(Boolean)
export const reasonsOf = ({ generatedAs }: GearItem): string[] => linesOf(generatedAs?.details)

/** Whether nobody has asked for the row yet: from then on its number is agreed with somebody. */
export const isOpenRow = ({ status = 'needed', providerAssignments }: GearItem): boolean =>
  status === 'needed' && !providerAssignments?.length

/** Answers nothing for a row that still is what a rule made of it, so that rules may take it back. */
export function keptReason(row: GearItem): KeptReason | undefined {
  if (!isOpenRow(row)) return 'agreed'
  const { generatedAs: made, name, quantity, notes } = row
  const isUntouched =
    made && made.name === name && made.quantity === quantity && !notes && isWordedByRule(row)
  return isUntouched ? undefined : 'edited'
}

/** Whether a rule may take off what another one added; older rows don't say how that one made them. */
export const mayBeTaken = (row: GearItem): boolean =>
  isOpenRow(row) && !row.generatedAs?.isForced && (!row.generatedAs || !keptReason(row))

/** One piece of the gear in a row that a rule made. */
export interface Unit {
  row: GearItem
  /** The unit's camera in small letters; "" where it has none, or none any more. */
  camera: string
  /** "removed": a person lowered the number; what they took away is not proposed again. "added": the other way round. */
  origin: 'rule' | 'added' | 'removed'
  /** Why it stays although no rule asks for it any more. */
  kept?: KeptReason
}

/** Whether the unit may leave, or go to another camera. */
export const isFree = ({ origin, kept }: Unit): boolean => origin === 'rule' && !kept

export function unitsOf(row: GearItem): Unit[] {
  const labels = cameraLabels(row)
  const quantity = Number(row.quantity) || 1
  const made = row.generatedAs?.quantity ?? quantity
  const kept = keptReason(row)
  return Array.from({ length: Math.max(quantity, made) }, (_, place) => ({
    row,
    camera: labels[place] ?? '',
    origin: place >= made ? 'added' : place >= quantity ? 'removed' : 'rule',
    kept,
  }))
}

/** The units by their rows. `wanted` is why rules want gear of this kind now. */
export function surplusOf(units: readonly Unit[], wanted: ReadonlySet<string>): SurplusUnits[] {
  return [...new Set(units.map(({ row }) => row))].map((row) => {
    const reasons = (row.generatedAs?.details ?? '').split('\n').filter((note) => wanted.has(note))
    return {
      id: row.id,
      name: row.name,
      cameras: units.filter((unit) => unit.row === row).map(({ camera }) => camera),
      ruleId: row.addedByRuleId ?? '',
      notes: reasons.length ? reasons : [...wanted].filter(Boolean),
      kept: keptReason(row),
    }
  })
}

/** Whether rules have a say in a row: gear of theirs that was moved or excluded since, or asked for by hand, is a person's. */
export const mayLeave = (
  row: GearItem,
  rules: readonly { id: string }[],
  excluded: ReadonlySet<string>,
): boolean =>
  !!row.generatedAs &&
  !row.generatedAs.isForced &&
  rules.some(({ id }) => id === row.addedByRuleId) &&
  ![...rowNames(row)].some((name) => excluded.has(name))

/** The row without some of its units; nothing when none is left. */
export function withoutUnits(item: GearItem, cameras: readonly string[]): GearItem | undefined {
  const slots = slotsOf(item)
  for (const camera of cameras) {
    const place = slots.findIndex((slot) => nameKey(slot) === camera)
    if (place >= 0) slots.splice(place, 1)
  }
  if (!slots.length) return undefined
  const { generatedAs } = item
  return {
    ...withSlots(withNeededQuantity(item, slots.length), slots),
    ...(generatedAs && { generatedAs: { ...generatedAs, quantity: slots.length } }),
  }
}
