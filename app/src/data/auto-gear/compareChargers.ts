import { deviceNumber, deviceValue, normalizeBatteryMount } from '@/data/devices'
import { nameKey } from '@/shared/utils/shape'
import type { GearItem } from '@/types'
import type { GearDifference } from './compareUnits'
import { cameraLabels, type GeneratedItem, indexRows, isListed, rowNames } from './dedupeSuggestions'
import { type Catalog, lookUp } from './deviceLookup'
import { isFree, surplusOf, type Unit, unitsOf } from './ruleRows'

interface Bays {
  mount: string
  count: number
}

/** One charger on the list. */
interface Charger extends Bays, Unit {
  names: ReadonlySet<string>
}

const isCharger = /charger|lader\b|ladegerät|ladestation/i
const typedMounts: readonly (readonly [string, RegExp])[] = [
  ['V-Mount', /\bv[- ]?(mount|lock|lok)/i],
  ['Gold-Mount', /\b(gold|ab)[- ]?mount/i],
  ['B-Mount', /\bb[- ]?mount/i],
]
const typedCounts: readonly (readonly [number, RegExp])[] = [
  [4, /\bquad|\bvierfach|\b4[ -]?(fach|er|bays?|slots?|way|channel)/i],
  [2, /\b(dual|double)\b|\b(doppel|zweifach)|\b2[ -]?(fach|er|bays?|slots?|way|channel)/i],
  [1, /\bsingle\b|\b(einzel|einfach)/i],
]

/** People also type a "Quad fast charger, V-Mount", which the catalogue doesn't know. */
function baysIn(name: string): Bays {
  const find = <Value>(known: readonly (readonly [Value, RegExp])[]) =>
    known.find(([, pattern]) => pattern.test(name))?.[0]
  return { mount: find(typedMounts) ?? '', count: (isCharger.test(name) && find(typedCounts)) || 0 }
}

function baysOf(name: string, catalog: Catalog): Bays {
  const device = lookUp(catalog, 'accessories.chargers', name)
  if (!device) return baysIn(name)
  return {
    mount: normalizeBatteryMount(deviceValue(device, 'mount')),
    count: deviceNumber(device, 'slots') ?? 0,
  }
}

function listChargers(rows: readonly GearItem[], catalog: Catalog): Charger[] {
  return rows.flatMap((row) => {
    const bays = baysOf(row.generatedAs?.name ?? row.name, catalog)
    return bays.count ? unitsOf(row).map((unit) => ({ ...unit, names: rowNames(row), ...bays })) : []
  })
}

const countBays = (list: readonly Bays[]) => list.reduce((sum, { count }) => sum + count, 0)

/** Chargers that can leave while each battery has a bay: the largest first, and rather such as nobody touched. */
function dispensable(chargers: readonly Charger[], needed: number): Charger[] {
  let over = countBays(chargers) - needed
  return chargers
    .toSorted((a, b) => +isFree(b) - +isFree(a) || b.count - a.count)
    .filter(({ count }) => {
      if (count > over) return false
      over -= count
      return true
    })
}

/**
 * What is missing or too much for all batteries at once. Sizes stand in for each other: as long as the list has a bay
 * for each battery, nothing is missing. Where it has not, the larger charger replaces the smaller ones that the rule
 * added before, or each further battery would leave one more charger on the cart.
 */
export function compareChargers(
  wanted: readonly GeneratedItem[],
  rows: readonly GearItem[],
  catalog: Catalog,
): Omit<GearDifference, 'reworded'> {
  const listed = listChargers(rows, catalog)
  const ofPeople = indexRows(rows.filter(({ addedByRuleId }) => !addedByRuleId))
  /** Chargers that rules added for a camera which is gone serve whoever comes first. */
  const spare = new Set(listed.filter(({ row, camera }) => row.addedByRuleId && !camera))
  const servesAll = ({ row }: Charger) => !row.addedByRuleId && !cameraLabels(row).length
  /** Chargers that rules added and that no battery needs. */
  const surplus = new Set(listed.filter(({ row, origin }) => row.addedByRuleId && origin === 'rule'))

  const notes = new Set(wanted.map((item) => item.notes))
  const groups = new Map<string, GeneratedItem[]>()
  for (const item of wanted) {
    const key = JSON.stringify([nameKey(item.cameraAssignment), baysOf(item.name, catalog).mount])
    groups.set(key, [...(groups.get(key) ?? []), item])
  }
  const missing = [...groups].flatMap(([key, all]) => {
    const [camera, mount] = JSON.parse(key) as [string, string]
    const baysFor = (items: readonly GeneratedItem[]) =>
      items.reduce((sum, { name, qty }) => sum + qty * baysOf(name, catalog).count, 0)
    // Of a charger that a person entered there are as many as that person meant.
    const items = all.filter((item) => !isListed(item, ofPeople))
    const isOfKind = (charger: Charger, { name }: GeneratedItem) => charger.names.has(nameKey(name))
    const held = listed.filter(
      (charger) =>
        charger.mount === mount &&
        (servesAll(charger) || (camera && charger.camera === camera)) &&
        (charger.row.addedByRuleId || !all.some((item) => isOfKind(charger, item))),
    )
    const needed = baysFor(items)
    const adopted: Charger[] = []
    for (const charger of spare) {
      if (countBays(held) >= needed) break
      if (charger.mount !== mount) continue
      spare.delete(charger)
      held.push(charger)
      if (camera && isFree(charger)) adopted.push(charger)
    }
    /** Gives chargers to this camera. */
    const handOver = (chargers: readonly Charger[]) =>
      chargers.flatMap(({ row }, index) => {
        const [item] = all
        const replaces = surplusOf(chargers.slice(index, index + 1), notes)
        return item ? [{ ...item, name: row.generatedAs?.name ?? row.name, qty: 1, replaces }] : []
      })
    const ofRules = held.filter((charger) => surplus.delete(charger))
    if (countBays(held) >= needed) {
      for (const charger of dispensable(ofRules, baysFor(all))) surplus.add(charger)
      return handOver(adopted.filter((charger) => !surplus.has(charger)))
    }

    const lacking = items.flatMap((item) => {
      const qty = item.qty - held.filter((charger) => isOfKind(charger, item)).length
      return qty > 0 ? [{ ...item, qty }] : []
    })
    const smaller = held.filter(
      (charger) =>
        charger.row.addedByRuleId && isFree(charger) && !items.some((item) => isOfKind(charger, item)),
    )
    const replaces = surplusOf(smaller, notes)
    return [
      ...lacking.map((item, index) => (index || !replaces.length ? item : { ...item, replaces })),
      ...handOver(adopted.filter((charger) => !smaller.includes(charger))),
    ]
  })
  return { missing, surplus: surplusOf([...surplus], notes) }
}
