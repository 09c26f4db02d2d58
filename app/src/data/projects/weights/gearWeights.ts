import { libraryIdOf } from '@/data/owned-gear'
import { isRecord } from '@/shared/utils/plain'
import type { Category, GearItem, LibraryItem, Project } from '@/types'
import { comingItems } from '../gear-list/comingItems'
import { itemWeightKg } from '../gear-list/itemWeight'

type Devices = readonly LibraryItem[]
type GearLists = Pick<Project, 'categories'>

export interface WeighedLine {
  name: string
  quantity: number
  /** The weight of one unit. */
  weightKg: number
  lineTotal: number
}

export interface GearWeightSummary {
  /** Kilograms of all lines whose weight is known. */
  total: number
  perCategory: { id: string; name: string; weightKg: number }[]
  heaviest: WeighedLine[]
  weighedItems: number
  unweighedItems: number
  weighedDistinct: number
  unweighedDistinct: number
  totalDistinct: number
  totalUnits: number
  /** Percent of the units that have a weight. */
  coverage: number
  missingHeaviest: { name: string; quantity: number; categoryName: string }[]
}

export interface WeightCoverage {
  totalItems: number
  weighedItems: number
  unweighedItems: number
  /** The lines without a weight. */
  categories: { id: string; name: string; items: GearItem[] }[]
}

const shownLines = 4

export const numberOf = (value: unknown): number => {
  const number = typeof value === 'number' || typeof value === 'string' ? Number(value) : 0
  return Number.isFinite(number) ? number : 0
}

/** The weight of one unit: its own, else that of the library's device that the line stands for. */
export function unitWeights(devices: Devices): (item: GearItem) => number {
  let byId: Map<string, LibraryItem> | undefined
  return (item) => {
    const own = itemWeightKg(item)
    const deviceId = own ? undefined : libraryIdOf(item)
    if (!deviceId) return own
    // Thousands of devices: not for a list that knows all its weights.
    byId ??= new Map(devices.map((device) => [device.id, device]))
    return itemWeightKg(byId.get(deviceId))
  }
}

const categoriesOf = ({ categories }: GearLists): Category[] =>
  (Array.isArray(categories) ? categories : []).filter(isRecord) as unknown as Category[]

/** What the permanent gear list weighs, and what is not known of it. */
export function computeGearWeightSummary(project: GearLists, devices: Devices): GearWeightSummary {
  const weightOf = unitWeights(devices)
  const perCategory: GearWeightSummary['perCategory'] = []
  const weighed: WeighedLine[] = []
  const missing: GearWeightSummary['missingHeaviest'] = []
  for (const category of categoriesOf(project)) {
    let weightKg = 0
    for (const item of comingItems([category])) {
      const quantity = numberOf(item.quantity)
      if (quantity <= 0) continue
      const { name } = item
      const unit = weightOf(item)
      if (unit > 0) {
        weighed.push({ name, quantity, weightKg: unit, lineTotal: unit * quantity })
        weightKg += unit * quantity
      } else missing.push({ name, quantity, categoryName: category.name })
    }
    if (weightKg > 0) perCategory.push({ id: category.id, name: category.name, weightKg })
  }
  const unitsOf = (lines: readonly { quantity: number }[]) =>
    lines.reduce((sum, { quantity }) => sum + quantity, 0)
  const weighedItems = unitsOf(weighed)
  const unweighedItems = unitsOf(missing)
  const totalUnits = weighedItems + unweighedItems
  return {
    total: perCategory.reduce((sum, { weightKg }) => sum + weightKg, 0),
    perCategory: perCategory.toSorted((a, b) => b.weightKg - a.weightKg),
    heaviest: weighed.toSorted((a, b) => b.lineTotal - a.lineTotal).slice(0, shownLines),
    weighedItems,
    unweighedItems,
    weighedDistinct: weighed.length,
    unweighedDistinct: missing.length,
    totalDistinct: weighed.length + missing.length,
    totalUnits,
    coverage: totalUnits > 0 ? Math.round((weighedItems / totalUnits) * 100) : 0,
    missingHeaviest: missing.toSorted((a, b) => b.quantity - a.quantity).slice(0, shownLines),
  }
}

/** Which lines lack a weight, by category. */
export function computeWeightCoverage(project: GearLists, devices: Devices): WeightCoverage {
  const weightOf = unitWeights(devices)
  const coverage: WeightCoverage = { totalItems: 0, weighedItems: 0, unweighedItems: 0, categories: [] }
  for (const category of categoriesOf(project)) {
    const items: GearItem[] = []
    for (const item of comingItems([category])) {
      const quantity = numberOf(item.quantity)
      coverage.totalItems += quantity
      if (weightOf(item) > 0) coverage.weighedItems += quantity
      else if (quantity > 0) {
        coverage.unweighedItems += quantity
        items.push(item)
      }
    }
    if (items.length) coverage.categories.push({ id: category.id, name: category.name, items })
  }
  return coverage
}

export interface DeclaredTotals {
  /** The value in euros. */
  totalDeclaredValue: number
  totalWeightKg: number
  itemCount: number
}

/** How many units a line brings to customs. */
export const declaredUnits = ({ quantity_total, quantity }: Partial<GearItem>): number =>
  numberOf(quantity_total) || numberOf(quantity) || 1

/** Value and weight of all that passes customs: without what stays at home. */
export function computeDeclaredTotals(
  project: GearLists & Pick<Project, 'logistics'>,
  devices: Devices,
): DeclaredTotals {
  const weightOf = unitWeights(devices)
  const excluded = new Set(project.logistics?.excludedItemIds)
  const totals = { totalDeclaredValue: 0, totalWeightKg: 0, itemCount: 0 }
  for (const item of comingItems(categoriesOf(project))) {
    if (excluded.has(item.id)) continue
    const units = declaredUnits(item)
    totals.totalDeclaredValue += numberOf(item.replacement_value) * units
    totals.totalWeightKg += weightOf(item) * units
    totals.itemCount += units
  }
  return totals
}

export interface ListWeights {
  count: number
  totalQty: number
  totalWeight: number
  /** Whether every entry has a weight. */
  weightCovered: boolean
}

/** Adds up a short list whose entries name their own weight in kilograms. */
export function summarizeListWeights(
  entries: readonly { quantity?: unknown; weight?: unknown }[] | null | undefined,
): ListWeights {
  const sums: ListWeights = { count: entries?.length ?? 0, totalQty: 0, totalWeight: 0, weightCovered: true }
  for (const entry of (entries ?? []).filter(isRecord)) {
    const quantity = numberOf(entry.quantity)
    const weight = numberOf(entry.weight)
    sums.totalQty += quantity
    if (weight > 0) sums.totalWeight += weight * (quantity || 1)
    else sums.weightCovered = false
  }
  return sums
}
