import { batteriesNeededByPackage as batteryNeeds } from '@/data/devices'
import { stableId } from '@/shared/utils/stableId'
import type { CameraPackage, Category, DeviceCatalog, GearItem, GeneratedAs, Project } from '@/types'
import { insertByCategoryOrder } from '../gear-list/categoryOrder'
import { findOrCreateCategory, type PackageCard } from '../gear-list/findOrCreateCategory'
import { withQuantity } from '../gear-list/gearItemOps'
import { asOwnRow } from '../gear-list/generatedRows'
import { assignCameraPackageLetters, cameraLabelOf, letterOf } from './cameraLetters'
import { packageListKey } from './cameraPackages'
import { cartNeeds, type GearNeed, lensNeeds, packageNeeds } from './packageGearNeeds'
import { typedRowsOf, withoutTyped } from './typedGear'

/** The needs of several packages for one row. */
interface CollectedNeed extends GearNeed {
  card?: PackageCard
  /** Units that rows of people provide, on top of `quantity`. */
  typedUnits?: number
}

const source = 'camera-package'

const keyOf = (packageCardId: string | undefined, category: string | undefined, name: string) =>
  JSON.stringify([packageCardId ?? '', category ?? '', name])

/** One row for each name, category and card: it sums the units and lists each camera once. */
function collect(needs: Map<string, CollectedNeed>, need: GearNeed, card?: PackageCard): void {
  const key = keyOf(card?.packageCardId, need.category, need.name)
  const known = needs.get(key)
  if (!known) {
    needs.set(key, { ...need, card })
    return
  }
  known.quantity += need.quantity
  known.forceQuantity &&= need.forceQuantity
  known.onlyIfPresent &&= need.onlyIfPresent
  known.cameras = [...new Set([...known.cameras, ...need.cameras])]
  known.deviceLibraryItemId ||= need.deviceLibraryItemId
}

const sameList = (a: readonly unknown[] | undefined, b: readonly unknown[] | undefined) =>
  a?.length === b?.length && !!a?.every((entry, index) => entry === b?.[index])

/** What the row takes over from the package: only what the package itself changed since it was last written. */
function updateRow(row: GearItem, need: CollectedNeed): GearItem {
  const before = row.generatedAs
  const { quantity, details, cameras, typedUnits } = need
  const packageCardId = need.card?.packageCardId
  const says: GeneratedAs = {
    name: need.name,
    category: need.category,
    ...(packageCardId && { packageCardId }),
    ...(need.forceQuantity ? { quantity } : before?.quantity !== undefined && { quantity: before.quantity }),
    ...(typedUnits && { typedUnits }),
    ...(details !== undefined && { details }),
    cameras,
  }
  let next = row
  if (need.forceQuantity && before?.quantity !== quantity && row.quantity !== quantity)
    next = withQuantity(next, quantity)
  if (details !== undefined && before?.details !== details && (row.details ?? '') !== details)
    next = { ...next, details }
  if (!sameList(before?.cameras, cameras) && !sameList(row.cameraAssignments, cameras))
    next = { ...next, cameraAssignment: cameras[0] ?? '', cameraAssignments: cameras }
  const isLinked = row.deviceLibraryItemId || row.device_library_item_id
  if (need.deviceLibraryItemId && !isLinked && row.name === need.name)
    next = { ...next, deviceLibraryItemId: need.deviceLibraryItemId }
  const isUnchanged =
    before &&
    sameList(before.cameras, cameras) &&
    (['name', 'category', 'packageCardId', 'quantity', 'typedUnits', 'details'] as const).every(
      (field) => before[field] === says[field],
    )
  return isUnchanged ? next : { ...next, generatedAs: says }
}

const newRow = (id: string, need: CollectedNeed): GearItem =>
  updateRow(
    {
      id,
      name: need.name,
      quantity: need.quantity,
      details: need.details ?? '',
      notes: '',
      status: 'needed',
      deviceLibraryItemId: need.deviceLibraryItemId ?? '',
      providerAssignments: [],
      source,
      cameraAssignment: need.cameras[0] ?? '',
      cameraAssignments: need.cameras,
    },
    need,
  )

/** Gives ids that are the same on every device, and never one that the project has already. */
function idMaker(project: Project, isTemporary: boolean): (key: string) => string {
  let taken: Set<string> | undefined
  return (key) => {
    taken ??= new Set(
      [...project.categories, ...project.temporaryGear].flatMap(({ id, items }) => [
        id,
        ...items.map((item) => item.id),
      ]),
    )
    const seed = `${project.id} ${isTemporary} ${key}`
    let id = stableId(seed)
    for (let attempt = 1; taken.has(id); attempt++) id = stableId(`${seed} ${attempt}`)
    taken.add(id)
    return id
  }
}

/** Keeps, changes or removes the generated rows that are there; answers where the rows of a category stand. */
function updateRows(
  categories: Category[],
  needs: ReadonlyMap<string, CollectedNeed>,
  typedRows: ReturnType<typeof typedRowsOf>,
) {
  const present = new Set<string>()
  const homes = new Map<string, string>()
  const next = categories.flatMap((category) => {
    if (!category.items.some((item) => item.source === source)) return [category]
    const items = category.items.flatMap((item) => {
      if (item.source !== source) return [item]
      const was = item.generatedAs
      const cardId = was?.category === undefined ? category.packageCardId : was.packageCardId
      const categoryName = was?.category ?? category.name
      const key = keyOf(cardId, categoryName, was?.name ?? item.name)
      const need = needs.get(key)
      if (!need) return []
      // A second row of the same name is a copy that a person made.
      if (present.has(key)) return [asOwnRow(item)]
      present.add(key)
      const home = keyOf(cardId, categoryName, '')
      if (!homes.has(home)) homes.set(home, category.id)
      const rest = withoutTyped(need, typedRows, was ?? { name: item.name })
      return rest ? [updateRow(item, rest)] : []
    })
    if (sameList(items, category.items)) return [category]
    return items.length || category.notes ? [{ ...category, items }] : []
  })
  return { categories: next, present, homes }
}

/** Adds rows for the needs that have none yet, at the end of their categories. */
function addRows(
  categories: Category[],
  needs: ReadonlyMap<string, CollectedNeed>,
  { present, homes }: Pick<ReturnType<typeof updateRows>, 'present' | 'homes'>,
  isTemporary: boolean,
  typedRows: ReturnType<typeof typedRowsOf>,
  makeId: (key: string) => string,
): Category[] {
  let list = categories
  for (const [key, wanted] of needs) {
    if (present.has(key) || wanted.onlyIfPresent) continue
    const need = withoutTyped(wanted, typedRows)
    if (!need) continue
    const { card, category } = need
    const home = keyOf(card?.packageCardId, category, '')
    const isNamed = list.some(
      ({ name, packageCardId }) => name === category && (!card || packageCardId === card.packageCardId),
    )
    // Where the user renamed the category, its rows show where the new one belongs.
    let index = isNamed ? -1 : list.findIndex(({ id }) => id === homes.get(home))
    if (index < 0) {
      const found = findOrCreateCategory(list, category, isTemporary, card, makeId(home))
      const created = found.categories === list ? undefined : found.categories[found.index]
      list = created ? insertByCategoryOrder(list, [created]) : list
      index = created ? list.indexOf(created) : found.index
    }
    const target = list[index] as Category
    list = list.with(index, { ...target, items: [...target.items, newRow(makeId(key), need)] })
  }
  return list
}

/** Gives the cards their packages' labels and dates; a card whose package is gone belongs to the user. */
function updateCards(categories: Category[], cards: ReadonlyMap<string, PackageCard>): Category[] {
  const next = categories.map((category) => {
    if (!category.packageCardId) return category
    const card = cards.get(category.packageCardId)
    if (!card) {
      const { packageCardId, packageCardLabel, ...own } = category
      return own
    }
    const isSame = Object.entries(card).every(([field, value]) => category[field as keyof Category] === value)
    return isSame ? category : { ...category, ...card }
  })
  return sameList(next, categories) ? categories : next
}

const cardOf = ({ id, label = '', startDate = '', endDate = '' }: CameraPackage): PackageCard => ({
  packageCardId: id,
  packageCardLabel: label,
  dateMode: 'range',
  startDate,
  endDate,
})

export interface GearSyncInput {
  project: Project
  /** The packages of the side that is written. */
  cameraPackages: readonly CameraPackage[]
  /** Package id to batteries; absent where the need is not known. */
  batteriesNeededByPackage: ReadonlyMap<string, number>
  deviceCatalog?: DeviceCatalog | null
  isTemporary?: boolean
}

/**
 * Rewrites the gear that the packages, the lenses of the requirements and the carts imply. Rows that a person made
 * count, and are never touched; the project itself comes back when nothing changes.
 */
export function syncCameraPackageGearList({
  project,
  cameraPackages,
  batteriesNeededByPackage,
  deviceCatalog,
  isTemporary = false,
}: GearSyncInput): Project {
  const letters = assignCameraPackageLetters(project)
  const packages = cameraPackages.filter((entry) => entry?.id)
  const labels = new Map(
    packages.map(({ id }, index) => [id, cameraLabelOf(letters.get(id)?.letter ?? letterOf(index))]),
  )
  const cards = new Map(isTemporary ? packages.map((entry) => [entry.id, cardOf(entry)]) : [])
  const needs = new Map<string, CollectedNeed>()
  for (const entry of packages) {
    const needed = batteriesNeededByPackage.get(entry.id)
    for (const need of packageNeeds(entry, labels.get(entry.id) as string, deviceCatalog, needed))
      collect(needs, need, cards.get(entry.id))
  }
  const { selectedLenses = [], assignToPackages } = project.projectRequirements?.lenses ?? {}
  const permanentIds = new Set(project.settings?.cameraPackages?.map((entry) => entry?.id))
  for (const lens of selectedLenses) {
    const chosen = assignToPackages === false ? [] : (lens?.cameraPackageIds ?? [])
    const assigned = chosen.filter((id) => letters.has(id))
    // A lens that a permanent package uses is there for the whole shoot: no card asks for it again.
    const isPermanent = !assigned.length || assigned.some((id) => permanentIds.has(id))
    if (isPermanent === isTemporary) continue
    const users = assigned.flatMap((id) => labels.get(id) ?? [])
    if (!isTemporary) for (const need of lensNeeds(lens, users, deviceCatalog)) collect(needs, need)
    else
      for (const id of assigned)
        for (const need of lensNeeds(lens, [labels.get(id) as string], deviceCatalog))
          collect(needs, need, cards.get(id))
  }
  if (!isTemporary)
    for (const cart of project.cartsAccessories ?? [])
      for (const need of cartNeeds(cart)) collect(needs, need)

  const field = isTemporary ? 'temporaryGear' : 'categories'
  const typedRows = typedRowsOf(project[field])
  const updated = updateRows(project[field], needs, typedRows)
  const makeId = idMaker(project, isTemporary)
  const withNewRows = addRows(updated.categories, needs, updated, isTemporary, typedRows, makeId)
  const next = isTemporary ? updateCards(withNewRows, cards) : withNewRows
  return sameList(next, project[field]) ? project : { ...project, [field]: next }
}

export interface RegenerateInput {
  project: Project
  isTemporary?: boolean
  deviceCatalog?: DeviceCatalog | null
}

/** Brings the generated rows of one side in line with its packages and the requirements. */
export function regeneratePackageGear({
  project,
  isTemporary = false,
  deviceCatalog,
}: RegenerateInput): Project {
  const cameraPackages = (project.settings?.[packageListKey(isTemporary)] ?? []).filter(Boolean)
  const batteriesNeededByPackage = batteryNeeds(cameraPackages, deviceCatalog)
  return syncCameraPackageGearList({
    project,
    cameraPackages,
    batteriesNeededByPackage,
    deviceCatalog,
    isTemporary,
  })
}
