import type { GearItem } from '@/types'
import { cameraLabels, type GeneratedItem, indexRows, isListed, rowNames } from './dedupeSuggestions'
import { normalizeName } from './deviceLookup'

/** The camera of each unit, "" for none: of those that rules asked for, or that the row has by now, if they are more. */
export function unitsOf(row: GearItem): string[] {
  const labels = cameraLabels(row)
  const count = Math.max(Number(row.quantity) || 1, row.generatedAs?.quantity ?? 0)
  return Array.from({ length: count }, (_, unit) => labels[unit] ?? '')
}

/** Whether nobody has asked for the row yet: from then on its number is agreed with somebody. */
export const isOpenRow = ({ status = 'needed', providerAssignments }: GearItem): boolean =>
  status === 'needed' && !providerAssignments?.length

/** What the rows do not hold of the wanted units of one kind of gear. */
function leftOver(wanted: readonly GeneratedItem[], rows: readonly GearItem[]): GeneratedItem[] {
  const held = rows.flatMap(unitsOf)
  const reasons = new Set(rows.flatMap(({ generatedAs }) => generatedAs?.details?.split('\n') ?? []))
  // Who has the gear keeps it: what is missing belongs to whoever came in last.
  const free = [...held]
  const served: GeneratedItem[] = []
  const late: GeneratedItem[] = []
  for (const item of wanted.toSorted((a, b) => +reasons.has(b.notes) - +reasons.has(a.notes)))
    for (let unit = 0; unit < item.qty; unit++) {
      const place = free.indexOf(normalizeName(item.cameraAssignment))
      if (place >= 0) free.splice(place, 1)
      ;(place >= 0 ? served : late).push(item)
    }
  const missing = [...served, ...late].slice(held.length)
  return [...new Set(missing)].map((item) => ({
    ...item,
    qty: missing.filter((unit) => unit === item).length,
  }))
}

/**
 * The difference where rules want more of what they added before: for another camera, or more batteries. `listed` is
 * what they want and the list has. Of gear that a person entered there are as many as that person meant.
 */
export function missingUnits(listed: readonly GeneratedItem[], rows: readonly GearItem[]): GeneratedItem[] {
  const ofPeople = indexRows(rows.filter(({ addedByRuleId }) => !addedByRuleId))
  const gear = new Map<string, { wanted: GeneratedItem[]; held: GearItem[] }>()
  for (const item of listed) {
    if (isListed(item, ofPeople)) continue
    const name = normalizeName(item.name)
    const same = gear.get(name) ?? { wanted: [], held: [] }
    gear.set(name, same)
    same.wanted.push(item)
  }
  for (const row of rows)
    if (row.addedByRuleId) for (const name of rowNames(row)) gear.get(name)?.held.push(row)
  return [...gear.values()].flatMap(({ wanted, held }) => leftOver(wanted, held))
}
