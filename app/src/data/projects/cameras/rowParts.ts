import { roundMoney } from '@common/money'
import { stableId } from '@/shared/utils/stableId'
import type { GearItem } from '@/types'
import { isSplit } from '../gear-list/assignments'
import { slotsOf, withSlots } from '../gear-list/cameraSlots'
import { withQuantity } from '../gear-list/gearItemOps'
import { providerAssignmentKey } from '../gear-list/providers'
import { ownQuantityOf, packageSource } from './packageRow'

/** What of a row stays on its list, and what goes with the camera. */
export interface Parts {
  stays?: GearItem
  goes?: GearItem
}

/** The row with some of its units, and with those who supply them. */
function withUnits(row: GearItem, units: readonly number[]): GearItem {
  const { providerAssignments = [], generatedAs } = row
  const suppliers = providerAssignments.flatMap((entry) =>
    Array.from({ length: Number(entry.quantity) || 0 }, () => entry),
  )
  const own = isSplit(row)
    ? providerAssignments.flatMap((entry) => {
        const quantity = units.filter((unit) => suppliers[unit] === entry).length
        return quantity ? [{ ...entry, quantity }] : []
      })
    : providerAssignments.map((entry) => ({ ...entry, quantity: units.length }))
  const slots = slotsOf(row)
  return withSlots(
    {
      ...row,
      quantity: units.length,
      providerAssignments: own,
      ...(generatedAs && { generatedAs: { ...generatedAs, quantity: units.length } }),
    },
    units.map((unit) => slots[unit] ?? ''),
  )
}

const supplierIdFor = (id: string, camera: string) => stableId(`${id} ${camera}`)

/** Under ids of its own, which are the same wherever somebody moves this camera. */
const asNewRow = (row: GearItem, camera: string): GearItem => ({
  ...row,
  id: stableId(`${row.id} ${camera}`),
  providerAssignments: row.providerAssignments?.map(({ joinedIds: _stay, ...entry }) => ({
    ...entry,
    id: supplierIdFor(entry.id, camera),
  })),
})

/** What stands in a row for all its units. */
const rates = ['customRate', 'agreedRate'] as const

/** What a house asks is for all units of a row: each part has its share, and both cost what the row did. */
function sharePrices({ stays, goes }: Parts, camera: string): Parts {
  if (!stays?.providerAssignments || !goes?.providerAssignments) return { stays, goes }
  const going = new Map(goes.providerAssignments.map((entry) => [entry.id, entry]))
  const shares = stays.providerAssignments.map((before) => {
    const other = going.get(supplierIdFor(before.id, camera))
    if (!other) return before
    const entry = before.joinedIds?.includes(other.id)
      ? { ...before, joinedIds: before.joinedIds.filter((id) => id !== other.id) }
      : before
    const { quantity = stays.quantity } = entry
    const units = other.quantity ?? goes.quantity
    const left = { ...entry }
    const gone = { ...other }
    for (const field of rates) {
      const rate = entry[field]
      if (!rate) continue
      gone[field] = roundMoney((rate * units) / (quantity + units))
      left[field] = roundMoney(rate - gone[field])
    }
    going.set(other.id, gone)
    return left
  })
  return {
    stays: { ...stays, providerAssignments: shares },
    goes: { ...goes, providerAssignments: [...going.values()] },
  }
}

/** The row with what is asked for both. */
export function withPricesOf(row: GearItem, other: GearItem): GearItem {
  const others = new Map(other.providerAssignments?.map((entry) => [providerAssignmentKey(entry), entry]))
  return {
    ...row,
    ...(row.providerAssignments && {
      providerAssignments: row.providerAssignments.map((entry) => {
        const taken = others.get(providerAssignmentKey(entry))
        if (!taken) return entry
        const joinedIds = [...(entry.joinedIds ?? []), taken.id, ...(taken.joinedIds ?? [])]
        const joined = { ...entry, joinedIds }
        for (const field of rates) {
          const rate = roundMoney((entry[field] ?? 0) + (taken[field] ?? 0))
          if (rate) joined[field] = rate
        }
        return joined
      }),
    }),
  }
}

/** Gear that several cameras have is parted; `needed` is how many of a package's row the camera needs itself. */
export const partsFor = (row: GearItem, camera: string, needed?: number): Parts =>
  sharePrices(unitsFor(row, camera, needed), camera)

function unitsFor(row: GearItem, camera: string, needed?: number): Parts {
  const isPackageRow = row.source === packageSource
  const slots = slotsOf(row)
  const cameras = isPackageRow ? (row.generatedAs?.cameras ?? slots) : slots
  if (!cameras.includes(camera)) return { stays: row }
  if (cameras.every((label) => label === camera)) return { goes: row }
  if (isPackageRow && (ownQuantityOf(row) !== undefined || slots.length !== cameras.length))
    return partsByNeed(row, camera, needed)
  const units = slots.map((_, unit) => unit)
  return {
    stays: withUnits(
      row,
      units.filter((unit) => slots[unit] !== camera),
    ),
    goes: asNewRow(
      withUnits(
        row,
        units.filter((unit) => slots[unit] === camera),
      ),
      camera,
    ),
  }
}

/**
 * Batteries stand for no camera one by one. A number that a person typed stays with the whole shoot; the camera begins
 * with what it needs.
 */
function partsByNeed(row: GearItem, camera: string, needed = 0): Parts {
  const { ownQuantity, ...made } = row.generatedAs ?? { name: row.name }
  const copy = asNewRow({ ...row, generatedAs: made }, camera)
  const asked = made.quantity ?? row.quantity
  const isTyped = ownQuantityOf(row) !== undefined
  const left = isTyped ? row.quantity : asked - needed
  if (!needed || left < 1) return { stays: row, goes: copy }
  return {
    stays: {
      ...withQuantity(row, left),
      generatedAs: { ...made, quantity: asked - needed, ...(isTyped && { ownQuantity: left }) },
    },
    goes: { ...withQuantity(copy, needed), generatedAs: { ...made, quantity: needed } },
  }
}
