import { generateId } from '@/shared/utils/generateId'
import type { Category, GearItem, Project } from '@/types'
import { isBookedOn } from '../schedule/crewStatus'
import { categoryIdFor } from './categoryIdFor'
import { findOrCreateCategory } from './findOrCreateCategory'

/** Where a device stands on a project's gear list. */
export interface GearListHit {
  /** "temporary" means the gear that is there on some days only. */
  scope: 'permanent' | 'temporary'
  quantity: number
  categoryName: string
  itemId: string
  /** What the hit was found by: its device of the library, or its name. */
  lane: 'id' | 'name'
}

export interface GearListIndex {
  byId: Map<string, GearListHit>
  byName: Map<string, GearListHit>
}

/** Something that a shot or a floor plan needs. */
export interface NeededGear {
  name?: string
  deviceId?: string | null
  qty?: number
}

export interface GearListReceipt {
  project: Project
  added: {
    deviceId: string | null
    name: string
    itemId: string
    categoryName: string
    quantity: number
  }[]
  raised: {
    deviceId: string | null
    name: string
    itemId: string
    categoryName: string
    from: number
    to: number
  }[]
  createdCategoryIds: string[]
}

const nameKey = (name = '') => name.normalize('NFKC').toLowerCase().replace(/\s+/g, ' ').trim()
const deviceOf = ({ deviceLibraryItemId, device_library_item_id }: GearItem) =>
  deviceLibraryItemId || device_library_item_id || null
const quantityOf = ({ quantity }: GearItem) => Number(quantity) || 0

/** Adds the rows of some categories. The first permanent one of a device stands, else its first temporary one. */
export function indexGearCategories(
  index: GearListIndex,
  categories: readonly Category[] | undefined,
  scope: GearListHit['scope'],
): GearListIndex {
  const put = (map: Map<string, GearListHit>, key: string | null, hit: GearListHit) => {
    const known = key && map.get(key)
    if (key && (!known || (known.scope === 'temporary' && scope === 'permanent'))) map.set(key, hit)
  }
  for (const category of categories ?? []) {
    for (const item of category.items ?? []) {
      if (!item) continue
      const hit = {
        scope,
        quantity: quantityOf(item),
        categoryName: category.name ?? '',
        itemId: item.id ?? '',
      }
      put(index.byId, deviceOf(item), { ...hit, lane: 'id' })
      put(index.byName, nameKey(item.name), { ...hit, lane: 'name' })
    }
  }
  return index
}

const emptyIndex = (): GearListIndex => ({ byId: new Map(), byName: new Map() })
const indexes = new WeakMap<object, GearListIndex>()

/** What a project has on its gear list, temporary gear included. Projects are frozen: each is read once. */
export function gearListIndexOf(project: Pick<Project, 'categories' | 'temporaryGear'>): GearListIndex {
  const known = indexes.get(project)
  if (known) return known
  const index = indexGearCategories(emptyIndex(), project.categories, 'permanent')
  indexGearCategories(index, project.temporaryGear, 'temporary')
  indexes.set(project, index)
  return index
}

/** Finds gear by its device first: a row that somebody typed by hand counts by its name. */
export const findOnGearList = (
  { byId, byName }: GearListIndex,
  { deviceId, name }: NeededGear,
): GearListHit | null => (deviceId && byId.get(deviceId)) || byName.get(nameKey(name)) || null

export const listGearListEntries = ({ categories }: Pick<Project, 'categories'>) =>
  categories.flatMap((category) =>
    category.items.flatMap((item) => {
      const name = item.name?.trim()
      return name
        ? [{ deviceId: deviceOf(item), name, quantity: quantityOf(item), categoryName: category.name }]
        : []
    }),
  )

const makeItem = ({ name = '', deviceId, qty }: NeededGear, note = ''): GearItem => ({
  id: generateId(),
  name,
  quantity: qty || 1,
  deviceLibraryItemId: deviceId ?? undefined,
  status: 'needed',
  details: note,
})

const withItem = (categories: readonly Category[], index: number, item: GearItem): Category[] =>
  categories.map((category, place) =>
    place === index ? { ...category, items: [...category.items, item] } : category,
  )

const lightingNames: ReadonlySet<string> = new Set(['lighting', 'lights'])

/** Where a gear list has its lamps, whoever made the category. */
export const isLightingCategory = ({
  name = '',
  department,
}: Pick<Category, 'name' | 'department'>): boolean =>
  department === 'lighting' || lightingNames.has(name.trim().toLowerCase())

/** The category of a name; lamps join those that are there already, so that there are never two lists of them. */
function placeFor(project: Project, name: string) {
  const { categories } = project
  const exact = categories.findIndex((category) => category.name === name)
  const similar = lightingNames.has(name.toLowerCase()) ? categories.findIndex(isLightingCategory) : -1
  const index = exact >= 0 ? exact : similar
  if (index >= 0) return { categories, index }
  return findOrCreateCategory(categories, name, categoryIdFor(project, { name }))
}

/** Puts on the gear list what it lacks, and raises quantities where that is wanted; never lowers one. */
export function addLightsToGearList(
  project: Project | null | undefined,
  lights: readonly NeededGear[],
  { raiseQuantity = false, categoryName = 'Lighting', isPlanned = false } = {},
): GearListReceipt | null {
  if (!project || !lights.length) return null
  let { categories } = project
  const receipt: Omit<GearListReceipt, 'project'> = { added: [], raised: [], createdCategoryIds: [] }
  for (const light of lights) {
    if (!light.name) continue
    const { name, deviceId = null, qty: wanted = 1 } = light
    const hit = findOnGearList(indexGearCategories(emptyIndex(), categories, 'permanent'), light)
    if (hit) {
      if (!raiseQuantity || !hit.itemId || wanted <= hit.quantity) continue
      categories = categories.map((category) => ({
        ...category,
        items: category.items.map((item) =>
          item.id === hit.itemId
            ? {
                ...item,
                quantity: wanted,
                ...(isPlanned && { plannedQuantity: (item.plannedQuantity ?? 0) + wanted - hit.quantity }),
              }
            : item,
        ),
      }))
      const { itemId, quantity: from } = hit
      receipt.raised.push({ deviceId, name, itemId, categoryName: hit.categoryName, from, to: wanted })
      continue
    }
    const found = placeFor({ ...project, categories }, categoryName)
    const category = found.categories[found.index]
    if (!category) continue
    if (found.categories !== categories) {
      receipt.createdCategoryIds.push(category.id)
      found.categories[found.index] = {
        ...category,
        ...(isLightingCategory(category) && { department: 'lighting' }),
        ...(isPlanned && { madeForPlan: categoryName }),
      }
    }
    const made = makeItem(light)
    const item = isPlanned ? { ...made, plannedQuantity: made.quantity } : made
    categories = withItem(found.categories, found.index, item)
    receipt.added.push({
      deviceId,
      name,
      itemId: item.id,
      categoryName: category.name,
      quantity: item.quantity,
    })
  }
  return receipt.added.length || receipt.raised.length
    ? { ...receipt, project: { ...project, categories } }
    : null
}

/** Adds what a shot needs and the gear list lacks, as many as the shot needs; null where nothing is missing. */
export const addShotEquipmentToGearList = (
  project: Project | null | undefined,
  equipment: readonly NeededGear[],
): Project | null =>
  addLightsToGearList(project, equipment, { raiseQuantity: true, categoryName: 'Camera' })?.project ?? null

/** Takes back exactly what was added. What somebody has changed since stays. */
export function undoGearListReceipt(
  project: Project | null | undefined,
  receipt: Pick<GearListReceipt, 'added' | 'raised' | 'createdCategoryIds'> | null | undefined,
): Project | null {
  if (!project || !receipt) return null
  const added = new Set(receipt.added.map(({ itemId }) => itemId))
  const raised = new Map(receipt.raised.map((entry) => [entry.itemId, entry]))
  let isChanged = false
  const categories = project.categories.map((category) => ({
    ...category,
    items: category.items.flatMap((item) => {
      const entry = raised.get(item.id)
      const isRaised = entry !== undefined && item.quantity === entry.to
      if (!added.has(item.id) && !isRaised) return item
      isChanged = true
      if (added.has(item.id) || !entry) return []
      const { plannedQuantity = 0, ...rest } = item
      const planned = plannedQuantity - (entry.to - entry.from)
      return { ...rest, quantity: entry.from, ...(planned > 0 && { plannedQuantity: planned }) }
    }),
  }))
  if (!isChanged) return null
  const isLeftOver = ({ id, items, notes }: Category) =>
    receipt.createdCategoryIds.includes(id) && !items.length && !notes?.trim()
  return { ...project, categories: categories.filter((category) => !isLeftOver(category)) }
}

/** Takes back what lamps on plans have ordered, down to what is still needed. What a person listed stays. */
export function releasePlannedGear(project: Project, needs: readonly NeededGear[]): Project {
  let { categories } = project
  for (const need of needs) {
    const hit = findOnGearList(indexGearCategories(emptyIndex(), categories, 'permanent'), need)
    if (!hit?.itemId || hit.quantity <= (need.qty ?? 0)) continue
    categories = categories.map((category) => {
      const item = category.items.find(({ id }) => id === hit.itemId)
      const released = Math.min(item?.plannedQuantity ?? 0, hit.quantity - (need.qty ?? 0))
      if (!item || released <= 0) return category
      const { plannedQuantity = 0, ...rest } = item
      const left = { ...rest, quantity: hit.quantity - released }
      const planned = plannedQuantity - released
      return {
        ...category,
        items: category.items.flatMap((other) => {
          if (other !== item) return other
          if (left.quantity) return planned ? { ...left, plannedQuantity: planned } : left
          return []
        }),
      }
    })
  }
  if (categories.every((category, place) => category === project.categories[place])) return project
  // A category that only lamps had needed goes with the last of them, unless somebody made it their own.
  const isLeftOver = ({ name, items, notes, madeForPlan }: Category) =>
    !items.length && madeForPlan === name && !notes?.trim()
  return { ...project, categories: categories.filter((category) => !isLeftOver(category)) }
}

/** The dated card covers the day too. */
function covering(category: Category, date: string): Category {
  const { dateMode, specificDates = [], startDate, endDate } = category
  if (dateMode === 'specific')
    return specificDates.includes(date) ? category : { ...category, specificDates: [...specificDates, date] }
  if (!startDate) return { ...category, startDate: date, endDate: date }
  return {
    ...category,
    startDate: date < startDate ? date : startDate,
    endDate: date > (endDate || startDate) ? date : endDate || startDate,
  }
}

/** Adds what a single day needs to the gear that is there on some days only. */
export function addLightsToTemporaryGear(
  project: Project | null | undefined,
  lights: readonly NeededGear[],
  date?: string | null,
  categoryName = 'Temp Lighting',
): Project | null {
  if (!project || !lights.length) return null
  let categories = project.temporaryGear ?? []
  const before = categories
  const note = date ? `For ${date}` : ''
  for (const light of lights) {
    if (!light.name) continue
    const holds = (category?: Category) =>
      category && findOnGearList(indexGearCategories(emptyIndex(), [category], 'temporary'), light)
    if (categories.some((category) => holds(category) && (!date || isBookedOn(category, date)))) continue
    // A card that somebody made for other days keeps them: all else on it would be rented for longer.
    const found = findOrCreateCategory(categories, categoryName, generateId(), true)
    const dated = found.categories.map((category, place) =>
      place === found.index && date ? covering(category, date) : category,
    )
    const item = { ...makeItem(light, note), notes: note, providerAssignments: [] }
    categories = holds(dated[found.index]) ? dated : withItem(dated, found.index, item)
  }
  return categories === before ? null : { ...project, temporaryGear: categories }
}

export const addShotEquipmentToTemporaryGear = (
  project: Project | null | undefined,
  equipment: readonly NeededGear[],
  date?: string | null,
): Project | null => addLightsToTemporaryGear(project, equipment, date, 'Temp Camera')
