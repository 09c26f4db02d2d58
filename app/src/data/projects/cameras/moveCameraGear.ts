/*
 * Moves the gear of one camera between the main list and the temporary gear. Each category of the
 * source list is divided into rows that stay and rows that go; those that go are received one by
 * one in a matching category of the other list, where they join an equal row or stand beside it.
 * Package rows and rule rows are received differently, because package rows are matched by key and
 * rule rows by rule, generated name and card. The destination list is replaced after each arrival,
 * so every row sees the ones received before it.
 */
import { batteriesNeededByPackage } from '@/data/devices'
import { stableId } from '@/shared/utils/stableId'
import type { CameraPackage, Category, DeviceCatalog, GearItem, Project } from '@/types'
import { camerasOf, slotsOf, withSlots } from '../gear-list/cameraSlots'
import { insertByCategoryOrder } from '../gear-list/categoryOrder'
import { findOrCreateCategory } from '../gear-list/findOrCreateCategory'
import { withQuantity } from '../gear-list/gearItemOps'
import { providerAssignmentKey } from '../gear-list/providers'
import { isWordedByRule, withoutReasonsOf } from '../gear-list/ruleNotes'
import { packageCardOf } from './packageCard'
import { packageNeeds } from './packageGearNeeds'
import { ownQuantityOf, packageSource } from './packageRow'
import { keyOf, rowKey } from './rowKeys'
import { type Parts, partsFor, withPricesOf } from './rowParts'

/** What people noted on a row, in a form that can be compared. */
const notedOn = (row: GearItem) => {
  // The defaults make an absent field equal to an empty one. Details that a rule or package wrote
  // count as blank, and suppliers are sorted, so neither generated wording nor order keeps two
  // rows apart. The quantity is left out, as rows with different numbers may still be joined.
  const { name, status = 'needed', notes = '', details = '', generatedAs, providerAssignments = [] } = row
  const isGiven = row.addedByRuleId ? isWordedByRule(row) : details === (generatedAs?.details ?? '')
  const suppliers = providerAssignments.map(providerAssignmentKey).sort()
  return JSON.stringify([name, status, notes, isGiven ? '' : details, suppliers])
}

const isRuleRow = ({ addedByRuleId, generatedAs }: GearItem) => !!addedByRuleId && !!generatedAs

/** Two rows that rules made for the same gear as one. */
function joinRows(row: GearItem, other: GearItem): GearItem {
  const quantity = row.quantity + other.quantity
  // Typed and generated numbers are summed separately: 3 where 2 were generated, joined with 1 of
  // 1, gives a quantity of 4 and a generated quantity of 3.
  const made = (item: GearItem) => item.generatedAs?.quantity ?? item.quantity
  const reasons = [row, other].flatMap(({ generatedAs }) => generatedAs?.details?.split('\n') ?? [])
  const joined: GearItem = {
    ...withQuantity(withPricesOf(row, other), quantity),
    generatedAs: {
      ...row.generatedAs,
      name: row.generatedAs?.name ?? row.name,
      quantity: made(row) + made(other),
      details: [...new Set(reasons)].join('\n'),
    },
  }
  // Looking at `row` alone is enough, because `receiveRuleRow` pairs only rows that both have
  // cameras or both have none.
  return camerasOf(row).length ? withSlots(joined, [...slotsOf(row), ...slotsOf(other)]) : joined
}

/** Nobody has asked for it or written on it. */
const isPlain = ({ status = 'needed', notes, providerAssignments }: GearItem) =>
  status === 'needed' && !notes && !providerAssignments?.length

interface Arrival {
  list: Category[]
  target: Category
  packageId: string
  camera: string
}

/**
 * A row for which `change` returns undefined is dropped.
 */
const mapRows = (list: Category[], change: (item: GearItem) => GearItem | undefined): Category[] =>
  list.map((category) => ({ ...category, items: category.items.flatMap((item) => change(item) ?? []) }))

/**
 * Compares ids, not objects: `target` was looked up before earlier rows arrived, and the list may
 * hold a newer copy of it.
 */
const append = ({ list, target }: Arrival, row: GearItem): Category[] =>
  list.map((category) =>
    category.id === target.id ? { ...category, items: [...category.items, row] } : category,
  )

/** An equal row takes in the one that comes; one that differs stands apart. */
function receivePackageRow(row: GearItem, arrival: Arrival): Category[] {
  const { list, target, packageId } = arrival
  const key = keyOf(rowKey(row, target))
  const twin = list
    .flatMap((category) => category.items.map((item) => ({ item, category })))
    .find(
      ({ item, category }) => item.source === packageSource && keyOf(rowKey(item, category)) === key,
    )?.item
  if (!twin) return append(arrival, row)
  if (notedOn(twin) === notedOn(row)) {
    // The next generation sums what is needed; numbers that people typed are summed here, and hold as they are where
    // what comes is only a need.
    const priced = withPricesOf(twin, row)
    const isTyped = [twin, row].some((item) => ownQuantityOf(item) !== undefined)
    // A twin of 4 that nobody typed and an arriving 3 typed over a need of 2 give 7, with 6
    // needed. A twin typed as 5 over a need of 4 stays 5 when an untyped 2 arrives, though 6 are
    // needed.
    const ownQuantity = twin.quantity + (ownQuantityOf(row) === undefined ? 0 : row.quantity)
    const quantity = (twin.generatedAs?.quantity ?? 0) + (row.generatedAs?.quantity ?? 0)
    const generatedAs = { name: twin.name, ...twin.generatedAs, quantity, ownQuantity }
    const joined = isTyped ? { ...withQuantity(priced, ownQuantity), generatedAs } : priced
    return mapRows(list, (item) => (item === twin ? joined : item))
  }
  // Different notes must not be merged, so the row is tied to this package alone.
  return append(arrival, { ...row, generatedAs: { name: row.name, ...row.generatedAs, packageId } })
}

function receiveRuleRow(row: GearItem, arrival: Arrival): Category[] {
  const { list, target, camera } = arrival
  const kin = list
    .filter(({ packageCardId }) => packageCardId === target.packageCardId)
    .flatMap(({ items }) => items)
    .filter(
      (item) =>
        item.addedByRuleId === row.addedByRuleId &&
        item.generatedAs?.name === row.generatedAs?.name &&
        !camerasOf(item).length === !camerasOf(row).length,
    )
  // The camera has it there already: of the two, the one that is agreed with somebody stays.
  const present = kin.find((item) => slotsOf(item).includes(camera))
  // The arriving row is dropped without adding its quantity, since the camera would otherwise have
  // the same gear twice.
  if (present && (isPlain(row) || notedOn(present) === notedOn(row))) return list
  // Here the arriving row carries notes and the present one does not, so the camera's share is
  // taken out of the present row first.
  if (present && isPlain(present)) {
    return append(
      { ...arrival, list: mapRows(list, (item) => (item === present ? partsFor(item, camera).stays : item)) },
      row,
    )
  }
  // Where both carry different notes, `present` cannot match here; the row joins another of its
  // kind or is appended.
  const twin = kin.find((item) => notedOn(item) === notedOn(row))
  return twin ? mapRows(list, (item) => (item === twin ? joinRows(item, row) : item)) : append(arrival, row)
}

/**
 * Brings what packages and rules wrote for a camera to the list on which the camera is now, with all that people noted
 * on it. What people entered themselves stays where they put it.
 */
export function moveCameraGear(
  project: Project,
  cameraPackage: CameraPackage,
  camera: string,
  toTemporary: boolean,
  deviceCatalog: DeviceCatalog | null | undefined,
): Project {
  const [from, to] = toTemporary
    ? (['categories', 'temporaryGear'] as const)
    : (['temporaryGear', 'categories'] as const)
  const card = toTemporary ? packageCardOf(cameraPackage) : undefined
  const needs = new Map<string, number>()
  const batteries = batteriesNeededByPackage([cameraPackage], deviceCatalog).get(cameraPackage.id)
  // Several needs can share a key, so their quantities add up instead of the last one winning.
  for (const need of packageNeeds(cameraPackage, camera, deviceCatalog, batteries))
    needs.set(keyOf(need), (needs.get(keyOf(need)) ?? 0) + need.quantity)
  // Only names are used, so the battery count of 0 has no effect on the result.
  const devicesOf = (packages: readonly CameraPackage[]) =>
    new Set(
      packages.flatMap((entry) => packageNeeds(entry, camera, deviceCatalog, 0).map(({ name }) => name)),
    )
  const own = devicesOf([cameraPackage])
  const others = devicesOf(project.settings?.cameraPackages ?? [])
  const partsOf = (row: GearItem, category: Category): Parts => {
    if (row.source !== packageSource && !isRuleRow(row)) return { stays: row }
    if (toTemporary) {
      // A row on the main list may serve several cameras and can be divided; on the way back, a
      // row goes whole if its card is that of this package.
      const { stays, goes } = partsFor(row, camera, needs.get(keyOf(rowKey(row, category))))
      if (!stays || !goes) return { stays, goes }
      return { stays: withoutReasonsOf(stays, own, others), goes: withoutReasonsOf(goes, others, own) }
    }
    const cardId = row.source === packageSource ? rowKey(row, category).packageCardId : category.packageCardId
    return cardId === cameraPackage.id ? { goes: row } : { stays: row }
  }
  // Reassigned while `rest` is being built, so it is complete only after that loop has ended.
  let list = project[to]
  const rest = project[from].flatMap((category) => {
    const parts = category.items.map((row) => partsOf(row, category))
    const going = parts.flatMap(({ goes }) => goes ?? [])
    if (!going.length) return [category]
    const items = parts.flatMap(({ stays }) => stays ?? [])
    // If rows stay behind, the old category keeps its id and the other list is offered one derived
    // from category and package; an emptied category hands its own id on.
    const id = items.length ? stableId(`${category.id} ${cameraPackage.id}`) : category.id
    const found = findOrCreateCategory(list, category.name, id, toTemporary, card)
    const target = found.categories[found.index] as Category
    // A new category has to be in the list before any row is received, as `append` only fills
    // categories that it finds there.
    if (found.categories !== list) list = insertByCategoryOrder(list, [target])
    for (const row of going) {
      // The row gets the card of its destination before its key is compared there, and loses any
      // tie to a single package.
      const place = { ...rowKey(row, category), packageCardId: card?.packageCardId ?? '', packageId: '' }
      const arrival = { list, target, camera, packageId: cameraPackage.id }
      list =
        row.source === packageSource
          ? receivePackageRow({ ...row, generatedAs: { ...row.generatedAs, ...place } }, arrival)
          : receiveRuleRow(row, arrival)
    }
    if (items.length) return [{ ...category, items }]
    const { notes } = category
    // The emptied category disappears from its old list, so its notes are added below those of the
    // target unless they are the same.
    list = list.map((other) =>
      other.id === target.id && notes && other.notes !== notes
        ? { ...other, notes: [other.notes, notes].filter(Boolean).join('\n') }
        : other,
    )
    return []
  })
  return { ...project, [from]: rest, [to]: list }
}
