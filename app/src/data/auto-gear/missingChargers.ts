import { deviceNumber, deviceValue, normalizeBatteryMount } from '@/data/devices'
import type { GearItem } from '@/types'
import { cameraLabels, type GeneratedItem, indexRows, isListed, rowNames } from './dedupeSuggestions'
import { type Catalog, lookUp, normalizeName } from './deviceLookup'
import { isOpenRow, unitsOf } from './missingUnits'

interface Bays {
  mount: string
  count: number
}

/** One charger on the list. */
interface Charger extends Bays {
  row: GearItem
  names: ReadonlySet<string>
  camera: string
}

const baysOf = (name: string, catalog: Catalog): Bays => {
  const device = lookUp(catalog, 'accessories.chargers', name)
  return {
    mount: normalizeBatteryMount(deviceValue(device, 'mount')),
    count: deviceNumber(device, 'slots') ?? 0,
  }
}

function listChargers(rows: readonly GearItem[], catalog: Catalog): Charger[] {
  return rows.flatMap((row) => {
    const bays = baysOf(row.generatedAs?.name ?? row.name, catalog)
    return bays.count ? unitsOf(row).map((camera) => ({ row, names: rowNames(row), camera, ...bays })) : []
  })
}

/** Whether a row still is what the rule made of it, so that the rule may take it back. */
const isUntouched = (row: GearItem, ruleId: string): boolean =>
  row.addedByRuleId === ruleId &&
  isOpenRow(row) &&
  !row.notes &&
  (!row.generatedAs || (row.generatedAs.name === row.name && row.generatedAs.quantity === row.quantity))

const countBays = (list: readonly Bays[]) => list.reduce((sum, { count }) => sum + count, 0)

/**
 * The chargers that are missing for all batteries at once. Sizes stand in for each other: as long as the list has a bay
 * for each battery, nothing is missing. Where it has not, the larger charger replaces the smaller ones that the rule
 * added before, or each further battery would leave one more charger on the cart.
 */
export function missingChargers(
  wanted: readonly GeneratedItem[],
  rows: readonly GearItem[],
  catalog: Catalog,
): GeneratedItem[] {
  const listed = listChargers(rows, catalog)
  const ofPeople = indexRows(rows.filter(({ addedByRuleId }) => !addedByRuleId))
  /** Those that rules added for a camera which is gone serve whoever comes first. */
  const spare = new Set(listed.filter(({ row, camera }) => row.addedByRuleId && !camera))
  const servesAll = ({ row }: Charger) => !row.addedByRuleId && !cameraLabels(row).length

  const groups = new Map<string, GeneratedItem[]>()
  for (const item of wanted) {
    const key = JSON.stringify([normalizeName(item.cameraAssignment), baysOf(item.name, catalog).mount])
    groups.set(key, [...(groups.get(key) ?? []), item])
  }
  return [...groups].flatMap(([key, all]) => {
    const [camera, mount] = JSON.parse(key) as [string, string]
    // Of a charger that a person entered there are as many as that person meant.
    const items = all.filter((item) => !isListed(item, ofPeople))
    const isOfKind = (charger: Charger, { name }: GeneratedItem) => charger.names.has(normalizeName(name))
    const held = listed.filter(
      (charger) =>
        charger.mount === mount &&
        (servesAll(charger) || (camera && charger.camera === camera)) &&
        (charger.row.addedByRuleId || !all.some((item) => isOfKind(charger, item))),
    )
    const needed = items.reduce((sum, { name, qty }) => sum + qty * baysOf(name, catalog).count, 0)
    for (const charger of spare) {
      if (countBays(held) >= needed) break
      if (charger.mount !== mount) continue
      spare.delete(charger)
      held.push(charger)
    }
    if (countBays(held) >= needed) return []

    const missing = items.flatMap((item) => {
      const qty = item.qty - held.filter((charger) => isOfKind(charger, item)).length
      return qty > 0 ? [{ ...item, qty }] : []
    })
    const smaller = held.filter(
      (charger) =>
        !items.some((item) => isOfKind(charger, item)) &&
        isUntouched(charger.row, items[0]?._addedByRule ?? ''),
    )
    const replaces = [...new Set(smaller.map(({ row }) => row))].map((row) => ({
      id: row.id,
      name: row.name,
      cameras: smaller.filter((charger) => charger.row === row).map((charger) => charger.camera),
    }))
    return missing.map((item, index) => (index || !replaces.length ? item : { ...item, replaces }))
  })
}
