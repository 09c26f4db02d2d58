import { colorForKey, findOrCreateCategory, isCanceled } from '@/data/projects'
import { stableId } from '@/shared/utils/stableId'
import type { Category, GearItem, Project, ProviderAssignment } from '@/types'
import type { GearRequest, GearRequestItem } from './gearRequest'

// What an owner adds to agreed gear comes onto the requester's gear list by a press. Two devices that do it add one row:
// its ids follow from the request.

const rowIdOf = ({ id }: Pick<GearRequest, 'id'>, itemId: string) =>
  stableId(`gear-request:${id}:${itemId}:row`)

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

/** What the owner has added as a row of the gear list. */
function rowOf(request: GearRequest, item: GearRequestItem, quantity: number): GearItem {
  const { device_library_item_id: device, owned_gear_id: gear, item_label: name } = item
  const { owner_user_id, owner_name } = request
  const supplier: ProviderAssignment = {
    id: supplierIdOf(request, item.id),
    type: 'shared_connected_crew',
    quantity,
    color: colorForKey(gear ?? item.id),
    _sharedFromUserId: owner_user_id,
    ...(owner_name && { _sharedFromName: owner_name, _sourceLabel: owner_name }),
    ...(gear && { ownedGearItemId: gear }),
    ...(device && { deviceLibraryItemId: device }),
  }
  return {
    id: rowIdOf(request, item.id),
    name,
    quantity,
    details: '',
    notes: '',
    status: 'needed',
    providerAssignments: [supplier],
    ...(device && { deviceLibraryItemId: device }),
  }
}

/** The project with all that was agreed on its gear list: beside what came by the same request, else in a category of its own. */
export function withUnlisted(project: Project, request: GearRequest, categoryName: string): Project {
  const items = request.gear_request_items ?? []
  const isBeside = ({ items: rows }: Category) =>
    rows.some(({ providerAssignments = [] }) =>
      items.some((item) => providerAssignments.some(isFor(request, item))),
    )
  let { categories, temporaryGear } = project
  const unlisted = findUnlisted(project, request)
  for (const { item, units } of unlisted) {
    const row = rowOf(request, item, units)
    const place = (list: Category[], category: Category | undefined) =>
      list.map((one) => (one === category ? withRow(one, row) : one))
    const all = [...categories, ...temporaryGear]
    const known = all.find(({ items: rows }) => rows.some(({ id }) => id === row.id)) ?? all.find(isBeside)
    if (known && temporaryGear.includes(known)) {
      temporaryGear = place(temporaryGear, known)
      continue
    }
    const own = stableId(`gear-request:${request.id}:category`)
    const found = known
      ? { categories, index: categories.indexOf(known) }
      : findOrCreateCategory(categories, categoryName, false, undefined, own)
    categories = place(found.categories, found.categories[found.index])
  }
  return unlisted.length ? { ...project, categories, temporaryGear } : project
}
