import { isEstimatedValue } from '@/data/insurance'
import { isOwnedGearThere, libraryIdOf, serialsOf as serialsOfGear } from '@/data/owned-gear'
import { comingItems, isOwnGear } from '@/data/projects'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { isRecord } from '@/shared/utils/plain'
import { nameKey } from '@/shared/utils/shape'
import type { Category, CustomsFields } from '@/types'
import { type CarnetRow, serialsOf, unitsOf } from './carnetRows'

export interface OwnedGearIndex {
  byId: ReadonlyMap<string, OwnedGearItem>
  byLibraryId: ReadonlyMap<string, OwnedGearItem[]>
  byNameLc: ReadonlyMap<string, OwnedGearItem[]>
}

export function indexOwnedGear(ownedGear: readonly OwnedGearItem[]): OwnedGearIndex {
  const byId = new Map<string, OwnedGearItem>()
  const byLibraryId = new Map<string, OwnedGearItem[]>()
  const byNameLc = new Map<string, OwnedGearItem[]>()
  const add = (map: Map<string, OwnedGearItem[]>, key: string | undefined, gear: OwnedGearItem) => {
    if (key) map.set(key, [...(map.get(key) ?? []), gear])
  }
  for (const gear of ownedGear) {
    if (!isRecord(gear) || !isOwnedGearThere(gear)) continue
    if (!byId.has(gear.id)) byId.set(gear.id, gear)
    add(byLibraryId, libraryIdOf(gear), gear)
    add(byNameLc, nameKey(gear.label), gear)
  }
  return { byId, byLibraryId, byNameLc }
}

interface GearMatch {
  match: OwnedGearItem | null
  /** Several records would fit: only a person can tell which. */
  ambiguous: boolean
}

const nobody: GearMatch = { match: null, ambiguous: false }
const only = (found: readonly OwnedGearItem[]): GearMatch => ({
  match: found.length === 1 ? (found[0] ?? null) : null,
  ambiguous: found.length > 1,
})

/** A row names its provider: gear that somebody else supplies is none of one's own, though it may be the same model. */
export function matchOwnedGear(row: CarnetRow, index: OwnedGearIndex, userId?: string): GearMatch {
  const { byId, byLibraryId, byNameLc } = index
  const suppliers = row.providerAssignments ?? []
  const own = suppliers.filter(
    ({ type, ownerUid }) => isOwnGear(type) && (!ownerUid || !userId || ownerUid === userId),
  )
  if (suppliers.length && !own.length) return nobody
  const named = [...new Set(own.flatMap(({ ownedGearItemId }) => ownedGearItemId || []))]
  if (named.length) return only(named.flatMap((id) => byId.get(id) ?? []))
  const linked = byLibraryId.get(libraryIdOf(row) ?? '')
  return only(linked ?? byNameLc.get(nameKey(row.name)) ?? [])
}

/** How many units of a row are one's own, where others supply the rest. */
function ownUnits(row: CarnetRow): number {
  const units = Math.max(1, Math.trunc(unitsOf(row)))
  const suppliers = row.providerAssignments ?? []
  const own = suppliers.filter(({ type }) => isOwnGear(type))
  if (own.length === suppliers.length) return units
  return Math.min(units, own.reduce((sum, { quantity }) => sum + (Number(quantity) || 0), 0) || units)
}

/** What one unit is worth, as its register says. Customs want the real value: an estimate would pass for it. */
export const declaredValueOf = (gear: OwnedGearItem): number | null =>
  isEstimatedValue(libraryIdOf(gear), gear.replacement_value) ? null : (gear.replacement_value ?? null)

interface Filling {
  patch: CustomsFields
  fieldsFilled: number
  /** Whether there were fewer serial numbers than units. */
  partialSerials: boolean
}

const textFields = ['country_of_origin', 'hs_tariff_code', 'photo_url'] as const

/** What the record knows and the row doesn't. Serial numbers in `taken` stand on another row: no unit travels twice. */
export function fillFromOwnedGear(
  row: CarnetRow,
  gear: OwnedGearItem,
  taken: ReadonlySet<string> = new Set(),
): Filling {
  const patch: CustomsFields = {}
  // While a photo waits for the cloud, only its own record learns where it went.
  const known = gear.pendingBlobKey ? { ...gear, photo_url: null } : gear
  for (const field of textFields) {
    if (!row[field]?.trim() && known[field]?.trim()) patch[field] = known[field]
  }
  const value = declaredValueOf(gear)
  if (row.replacement_value == null && value !== null) patch.replacement_value = value
  const { weight_kg } = gear
  if (row.weight_kg == null && !row.weight_g && Number.isFinite(weight_kg) && Number(weight_kg) >= 0)
    patch.weight_kg = weight_kg
  let partialSerials = false
  const free = serialsOf(row).length ? [] : serialsOfGear(gear).filter((serial) => !taken.has(serial))
  if (free.length) {
    const units = Math.max(1, Math.trunc(unitsOf(row)))
    patch.serial_numbers = free.slice(0, ownUnits(row))
    partialSerials = patch.serial_numbers.length < units
  }
  return { patch, fieldsFilled: Object.keys(patch).length, partialSerials }
}

export interface AutoFillPlan {
  patchesByItemId: Map<string, CustomsFields>
  diff: {
    updated: number
    alreadyComplete: number
    noMatch: number
    fieldsFilled: number
    partialSerials: number
    ambiguousMatches: string[]
  }
}

/** What the user's own gear can tell customs about a gear list; nothing that somebody entered changes. */
export function planCarnetAutoFill({
  categories,
  ownedGear,
  excludedItemIds = [],
  userId,
}: {
  categories: readonly Category[] | undefined
  ownedGear: readonly OwnedGearItem[] | undefined
  excludedItemIds?: readonly string[]
  userId?: string | undefined
}): AutoFillPlan {
  const patchesByItemId: AutoFillPlan['patchesByItemId'] = new Map()
  const diff: AutoFillPlan['diff'] = {
    updated: 0,
    alreadyComplete: 0,
    noMatch: 0,
    fieldsFilled: 0,
    partialSerials: 0,
    ambiguousMatches: [],
  }
  const excluded = new Set(excludedItemIds)
  const index = indexOwnedGear(ownedGear ?? [])
  const rows: CarnetRow[] = comingItems(categories)
  const taken = new Set(rows.flatMap(serialsOf))
  for (const row of rows) {
    if (typeof row.id !== 'string' || !row.id || excluded.has(row.id)) continue
    const { match, ambiguous } = matchOwnedGear(row, index, userId)
    if (ambiguous) diff.ambiguousMatches.push(row.name || row.id)
    else if (!match) diff.noMatch += 1
    else {
      const { patch, fieldsFilled, partialSerials } = fillFromOwnedGear(row, match, taken)
      if (!fieldsFilled) {
        diff.alreadyComplete += 1
        continue
      }
      patchesByItemId.set(row.id, patch)
      for (const serial of patch.serial_numbers ?? []) taken.add(serial)
      diff.updated += 1
      diff.fieldsFilled += fieldsFilled
      if (partialSerials) diff.partialSerials += 1
    }
  }
  return { patchesByItemId, diff }
}
