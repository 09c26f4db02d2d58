import { deviceNumber, deviceValue, normalizeBatteryMount } from '@/data/devices'
import { nameKey } from '@/shared/utils/shape'
import type { GearItem } from '@/types'
import type { GearDifference } from './compareUnits'
import { type GeneratedItem, indexRows, isListed, rowNames } from './dedupeSuggestions'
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

/** How many bays there are for each mount. */
export type BaysByMount = ReadonlyMap<string, number>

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

type Wanted = Pick<GeneratedItem, 'name' | 'qty'>

const wantedBays = (items: readonly Wanted[], catalog: Catalog) =>
  items.reduce((sum, { name, qty }) => sum + qty * baysOf(name, catalog).count, 0)

/** What the chargers of a list lack for its batteries. */
export function lackingBays(
  wanted: readonly Wanted[],
  rows: readonly GearItem[],
  catalog: Catalog,
): BaysByMount {
  const listed = listChargers(rows, catalog)
  const mounts = new Set(wanted.map(({ name }) => baysOf(name, catalog).mount))
  return new Map(
    [...mounts].map((mount) => {
      const items = wanted.filter(({ name }) => baysOf(name, catalog).mount === mount)
      const held = listed.filter((charger) => charger.mount === mount)
      return [mount, Math.max(0, wantedBays(items, catalog) - countBays(held))]
    }),
  )
}

/** What is wanted beside bays that are there. The largest chargers come first. */
function withoutBays(wanted: readonly GeneratedItem[], bays: number, catalog: Catalog): GeneratedItem[] {
  let free = bays
  return wanted.flatMap((item) => {
    const { count } = baysOf(item.name, catalog)
    const there = Math.min(item.qty, Math.floor(free / count))
    free -= there * count
    return there < item.qty ? [{ ...item, qty: item.qty - there }] : []
  })
}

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

/** How the chargers of the whole shoot and of single days help each other out. */
export interface SharedBays {
  /** Bays of another list that are free. */
  spare?: BaysByMount
  /** Bays that cameras need which come for some days. */
  lent?: BaysByMount
}

interface ChargerDifference extends Omit<GearDifference, 'reworded'> {
  /** Bays that are left over once all batteries have one. */
  spare: BaysByMount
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
  { spare: elsewhere, lent }: SharedBays = {},
): ChargerDifference {
  const listed = listChargers(rows, catalog)
  const ofPeople = indexRows(rows.filter(({ addedByRuleId }) => !addedByRuleId))
  const notes = new Set(wanted.map((item) => item.notes))
  const missing: GeneratedItem[] = []
  const surplus: Charger[] = []
  const spare = new Map<string, number>()
  const mounts = [...wanted.map(({ name }) => baysOf(name, catalog)), ...listed].map(({ mount }) => mount)
  for (const mount of new Set(mounts)) {
    const all = wanted.filter(({ name }) => baysOf(name, catalog).mount === mount)
    // Of a charger that a person entered there are as many as that person meant.
    const meant = all.filter((item) => isListed(item, ofPeople))
    const isOfKind = (charger: Charger, { name }: GeneratedItem) => charger.names.has(nameKey(name))
    const present = listed.filter((charger) => charger.mount === mount)
    const others = present.filter(
      (charger) => !charger.row.addedByRuleId && !meant.some((item) => isOfKind(charger, item)),
    )
    const items = withoutBays(
      all.filter((item) => !meant.includes(item)),
      countBays(others) + (elsewhere?.get(mount) ?? 0),
      catalog,
    )
    const held = present.filter(({ row }) => row.addedByRuleId)
    const ofRules = held.filter(({ origin }) => origin === 'rule')
    let added: GeneratedItem[] = []
    let leaving: Charger[] = []
    if (countBays(held) >= wantedBays(items, catalog)) {
      const tooMany = dispensable(ofRules, wantedBays(all, catalog) + (lent?.get(mount) ?? 0))
      surplus.push(...tooMany)
      leaving = tooMany.filter(isFree)
    } else {
      leaving = ofRules.filter((charger) => isFree(charger) && !items.some((item) => isOfKind(charger, item)))
      const replaces = surplusOf(leaving, notes)
      added = items
        .flatMap((item) => {
          const qty = item.qty - held.filter((charger) => isOfKind(charger, item)).length
          return qty > 0 ? [{ ...item, qty }] : []
        })
        .map((item, index) => (index || !replaces.length ? item : { ...item, replaces }))
      missing.push(...added)
    }
    const staying = present.filter((charger) => charger.origin !== 'removed' && !leaving.includes(charger))
    spare.set(mount, Math.max(0, countBays(staying) + wantedBays(added, catalog) - wantedBays(all, catalog)))
  }
  return { missing, surplus: surplusOf(surplus, notes), spare }
}
