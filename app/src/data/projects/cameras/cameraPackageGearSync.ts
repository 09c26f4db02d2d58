import { batteriesNeededByPackage as batteryNeeds } from '@/data/devices'
import { stableId } from '@/shared/utils/stableId'
import type { CameraPackage, Category, DeviceCatalog, GearItem, Project } from '@/types'
import { categorySeed } from '../gear-list/categoryIdFor'
import { insertByCategoryOrder } from '../gear-list/categoryOrder'
import { findOrCreateCategory, type PackageCard } from '../gear-list/findOrCreateCategory'
import { asOwnRow } from '../gear-list/generatedRows'
import { assignCameraPackageLetters, cameraLabelOf, letterOf } from './cameraLetters'
import { packageListKey } from './cameraPackages'
import type { LeftRows } from './leftRows'
import { hasRowFor } from './offList'
import { cartNeeds, type GearNeed, lensNeeds, packageNeeds } from './packageGearNeeds'
import { type CollectedNeed, newRow, packageSource, sameList, updateRow } from './packageRow'
import { homeOf, keyOf, rowKey } from './rowKeys'
import { typedRowsOf, withoutTyped } from './typedGear'

type Needs = Map<string, CollectedNeed>

/** One row for each name, category and card: it sums the units and lists each camera once. */
function collect(
  needs: Needs,
  need: GearNeed,
  { card, packageId }: Pick<CollectedNeed, 'card' | 'packageId'>,
) {
  const packageCardId = card?.packageCardId
  const key = keyOf({ ...need, packageCardId, packageId })
  const known = needs.get(key)
  if (!known) {
    needs.set(key, { ...need, card, packageId })
    return
  }
  known.quantity += need.quantity
  known.forceQuantity &&= need.forceQuantity
  known.onlyIfPresent &&= need.onlyIfPresent
  known.isTyped &&= need.isTyped
  known.cameras = [...new Set([...known.cameras, ...need.cameras])]
  known.deviceLibraryItemId ||= need.deviceLibraryItemId
}

/** Gives ids that are the same on every device, and never one that the project has already. */
function idMaker({ categories, temporaryGear }: Project): (seed: string) => string {
  let taken: Set<string> | undefined
  return (seed) => {
    taken ??= new Set(
      [...categories, ...temporaryGear].flatMap(({ id, items }) => [id, ...items.map((item) => item.id)]),
    )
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
    if (!category.items.some((item) => item.source === packageSource)) return [category]
    const items = category.items.flatMap((item) => {
      if (item.source !== packageSource) return [item]
      const row = rowKey(item, category)
      const key = keyOf(row)
      const need = needs.get(key)
      if (!need) return []
      // A second row of the same name is a copy that a person made.
      if (present.has(key)) return [asOwnRow(item)]
      present.add(key)
      const home = homeOf(row)
      if (!homes.has(home)) homes.set(home, category.id)
      const rest = withoutTyped(need, typedRows, item.generatedAs ?? { name: item.name })
      return rest ? [updateRow(item, rest)] : []
    })
    if (sameList(items, category.items)) return [category]
    return items.length || category.notes ? [{ ...category, items }] : []
  })
  return { categories: next, present, homes }
}

/** Adds rows for the needs that have none yet: before the gear of later cameras, else at the end of their categories. */
function addRows(
  categories: Category[],
  needs: ReadonlyMap<string, CollectedNeed>,
  { present, homes }: Pick<ReturnType<typeof updateRows>, 'present' | 'homes'>,
  { id: projectId }: Project,
  isTemporary: boolean,
  typedRows: ReturnType<typeof typedRowsOf>,
  makeId: (seed: string) => string,
  left: LeftRows | undefined,
): Category[] {
  let list = categories
  const order = new Map([...needs.keys()].map((key, index) => [key, index]))
  for (const [key, wanted] of needs) {
    if (present.has(key) || wanted.onlyIfPresent) continue
    const need = withoutTyped(wanted, typedRows)
    if (!need) continue
    const { card, category } = need
    const home = homeOf({ category, packageCardId: card?.packageCardId })
    const isNamed = list.some(
      ({ name, packageCardId }) => name === category && (!card || packageCardId === card.packageCardId),
    )
    // Where the user renamed the category, its rows show where the new one belongs.
    let index = isNamed ? -1 : list.findIndex(({ id }) => id === homes.get(home))
    if (index < 0) {
      const id = makeId(categorySeed(projectId, { name: category, packageCardId: card?.packageCardId }))
      const found = findOrCreateCategory(list, category, id, isTemporary, card)
      const created = found.categories === list ? undefined : found.categories[found.index]
      list = created ? insertByCategoryOrder(list, [created]) : list
      index = created ? list.indexOf(created) : found.index
    }
    const target = list[index] as Category
    const old = left?.get(key)
    const row = old ? updateRow(old, need) : newRow(makeId(`${projectId} ${isTemporary} ${key}`), need)
    const isLater = (item: GearItem) =>
      item.source === packageSource &&
      (order.get(keyOf(rowKey(item, target))) ?? -1) > (order.get(key) ?? Number.POSITIVE_INFINITY)
    const next = target.items.findIndex(isLater)
    const place = next < 0 ? target.items.length : next
    list = list.with(index, { ...target, items: target.items.toSpliced(place, 0, row) })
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

export const packageCardOf = ({
  id,
  label = '',
  startDate = '',
  endDate = '',
}: CameraPackage): PackageCard => ({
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
  /** Rows that left a moment ago: what is needed again comes back with all it had. */
  left?: LeftRows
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
  left,
}: GearSyncInput): Project {
  const field = isTemporary ? 'temporaryGear' : 'categories'

  const letters = assignCameraPackageLetters(project)
  const packages = cameraPackages.filter((entry) => entry?.id)
  const labels = new Map(
    packages.map(({ id }, index) => [id, cameraLabelOf(letters.get(id)?.letter ?? letterOf(index))]),
  )
  const cards = new Map(isTemporary ? packages.map((entry) => [entry.id, packageCardOf(entry)]) : [])
  const needs: Needs = new Map()
  const apart = new Set(left?.keys())
  const generated: GearItem[] = []
  for (const category of project[field]) {
    for (const item of category.items) {
      if (item.source === packageSource) generated.push(item)
      if (item.generatedAs?.packageId) apart.add(keyOf(rowKey(item, category)))
    }
  }
  const add = (need: GearNeed, id?: string) => {
    const card = cards.get(id ?? '')
    const isApart = id && apart.has(keyOf({ ...need, packageCardId: card?.packageCardId, packageId: id }))
    collect(needs, need, { card, packageId: isApart ? id : undefined })
  }
  for (const entry of packages) {
    const needed = batteriesNeededByPackage.get(entry.id)
    const label = labels.get(entry.id) as string
    for (const need of packageNeeds(entry, label, deviceCatalog, needed)) {
      if (!entry._offList?.includes(need.name) || hasRowFor(generated, need.name, label)) add(need, entry.id)
    }
  }
  const isOff = ({ _isOffList }: { _isOffList?: boolean }, needs: readonly GearNeed[]) =>
    !!_isOffList && !needs.some(({ name }) => hasRowFor(generated, name))
  const { selectedLenses = [], assignToPackages } = project.projectRequirements?.lenses ?? {}
  const permanentIds = new Set(project.settings?.cameraPackages?.map((entry) => entry?.id))
  for (const lens of selectedLenses) {
    const chosen = assignToPackages === false ? [] : (lens?.cameraPackageIds ?? [])
    const assigned = chosen.filter((id) => letters.has(id))
    // A lens that a permanent package uses is there for the whole shoot: no card asks for it again.
    const isPermanent = !assigned.length || assigned.some((id) => permanentIds.has(id))
    if (isPermanent === isTemporary || isOff(lens, lensNeeds(lens, [], null))) continue
    const users = assigned.flatMap((id) => labels.get(id) ?? [])
    if (!isTemporary) {
      for (const need of lensNeeds(lens, users, deviceCatalog))
        add(need, assigned.length === 1 ? assigned[0] : undefined)
    } else {
      for (const id of assigned) {
        for (const need of lensNeeds(lens, [labels.get(id) as string], deviceCatalog)) add(need, id)
      }
    }
  }
  if (!isTemporary) {
    for (const cart of project.cartsAccessories ?? []) {
      if (!isOff(cart, cartNeeds(cart))) {
        for (const need of cartNeeds(cart)) add(need)
      }
    }
  }

  const typedRows = typedRowsOf(project[field])
  const updated = updateRows(project[field], needs, typedRows)
  const makeId = idMaker(project)
  const withNewRows = addRows(
    updated.categories,
    needs,
    updated,
    project,
    isTemporary,
    typedRows,
    makeId,
    left,
  )
  const next = isTemporary ? updateCards(withNewRows, cards) : withNewRows
  return sameList(next, project[field]) ? project : { ...project, [field]: next }
}

export interface RegenerateInput {
  project: Project
  isTemporary?: boolean
  deviceCatalog?: DeviceCatalog | null
  left?: LeftRows
}

/** Brings the generated rows of one side in line with its packages and the requirements. */
export function regeneratePackageGear({
  project,
  isTemporary = false,
  deviceCatalog,
  left,
}: RegenerateInput): Project {
  const cameraPackages = (project.settings?.[packageListKey(isTemporary)] ?? []).filter(Boolean)
  const batteriesNeededByPackage = batteryNeeds(cameraPackages, deviceCatalog)
  return syncCameraPackageGearList({
    project,
    cameraPackages,
    batteriesNeededByPackage,
    deviceCatalog,
    isTemporary,
    left,
  })
}
