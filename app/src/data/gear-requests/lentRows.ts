import { colorForKey, findOrCreateCategory, isCanceled } from '@/data/projects'
import { stableId } from '@/shared/utils/stableId'
import type { Category, GearItem, Project, ProviderAssignment } from '@/types'
import type { GearRequest, GearRequestItem } from './gearRequest'

// What an owner adds to agreed gear comes onto the requester's gear list by a press. Two devices that do it add one row:
// its ids follow from the request.

const rowIdOf = ({ id }: Pick<GearRequest, 'id'>, itemId: string) => stableId(`gear-request:${id}:${itemId}:row`)

/** Whoever supplies that row. By this a thing is found that is not among the owner's registered gear. */
export const supplierIdOf = (request: Pick<GearRequest, 'id'>, itemId: string): string =>
  stableId(`gear-request:${request.id}:${itemId}:supplier`)

const isFor = (request: GearRequest, item: GearRequestItem) => (share: ProviderAssignment | null) =>
  !!share &&
  share._sharedFromUserId === request.owner_user_id &&
  (share.id === supplierIdOf(request, item.id) ||
    (!!item.owned_gear_id && share.ownedGearItemId === item.owned_gear_id) ||
    (!!item.device_library_item_id && share.deviceLibraryItemId === item.device_library_item_id))

type Lists = Pick<Project, 'categories' | 'temporaryGear'>

function listedUnits({ categories, temporaryGear }: Lists, request: GearRequest, item: GearRequestItem) {
  const rows = [...categories, ...temporaryGear].flatMap(({ items }) => items)
  return rows
    .filter((row) => !isCanceled(row))
    .flatMap((row) =>
      (row.providerAssignments ?? [])
        .filter(isFor(request, item))
        .map(({ quantity }) => quantity ?? row.quantity),
    )
    .reduce((sum, units) => sum + units, 0)
}

/** What was agreed and is not on the gear list, with the units that lack there. */
export const findUnlisted = (project: Lists, request: GearRequest) =>
  (request.gear_request_items ?? []).flatMap((item) => {
    const units = item.item_status === 'declined' ? 0 : item.quantity - listedUnits(project, request, item)
    return units > 0 ? [{ item, units }] : []
  })

const withRow = (category: Category, row: GearItem): Category => {
  const known = category.items.find(({ id }) => id === row.id)
  if (!known) return { ...category, items: [...category.items, row] }
  const quantity = row.quantity + (isCanceled(known) ? 0 : known.quantity)
  const providerAssignments = row.providerAssignments?.map((supplier) => ({
    ...supplier,
    ...known.providerAssignments?.find(({ id }) => id === supplier.id),
    quantity,
  }))
  const next = { ...known, quantity, status: row.status, providerAssignments }
  return { ...category, items: category.items.map((one) => (one === known ? next : one)) }
}

/** The project with all that was agreed on its gear list: beside what came by the same request, else in a category of its own. */
export function withUnlisted<Planned extends Project>(
  project: Planned,
  request: GearRequest,
  categoryName: string,
): Planned {
  const items = request.gear_request_items ?? []
  const isBeside = ({ items: rows }: Category) =>
    rows.some(({ providerAssignments = [] }) => items.some((item) => providerAssignments.some(isFor(request, item))))
  return findUnlisted(project, request).reduce((current, { item, units }): Planned => {
    const id = rowIdOf(request, item.id)
    const thing = {
      ...(item.device_library_item_id && { deviceLibraryItemId: item.device_library_item_id }),
    }
    const supplier: ProviderAssignment = {
      id: supplierIdOf(request, item.id),
      type: 'shared_connected_crew',
      quantity: units,
      color: colorForKey(item.owned_gear_id ?? item.id),
      _sharedFromUserId: request.owner_user_id,
      ...(request.owner_name && { _sharedFromName: request.owner_name, _sourceLabel: request.owner_name }),
      ...(item.owned_gear_id && { ownedGearItemId: item.owned_gear_id }),
      ...thing,
    }
    const row: GearItem = {
      id,
      name: item.item_label,
      quantity: units,
      details: '',
      notes: '',
      status: 'needed',
      providerAssignments: [supplier],
      ...thing,
    }
    const place = (categories: Category[], index: number) =>
      categories.map((category, at) => (at === index ? withRow(category, row) : category))
    for (const list of ['categories', 'temporaryGear'] as const) {
      const categories = current[list]
      const known = categories.findIndex(({ items: rows }) => rows.some((one) => one.id === id))
      const index = known >= 0 ? known : categories.findIndex(isBeside)
      if (index >= 0) return { ...current, [list]: place(categories, index) }
    }
    const own = stableId(`gear-request:${request.id}:category`)
    const { categories, index } = findOrCreateCategory(current.categories, categoryName, false, undefined, own)
    return { ...current, categories: place(categories, index) }
  }, project)
}
