import { assignmentsOf, colorForKey, findOrCreateCategory, isCanceled } from '@/data/projects'
import { isSameName, nameKey } from '@/shared/utils/shape'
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

/**
 * What was agreed and is not on the gear list, with the units that lack there. A thing may be agreed on twice, such as alone
 * and in a set: what is listed counts for one of them.
 */
export function findUnlisted({ categories, temporaryGear }: Lists, request: GearRequest) {
  const shares = [...categories, ...temporaryGear]
    .flatMap(({ items }) => items)
    .filter((row) => !isCanceled(row))
    .flatMap((row) =>
      (row.providerAssignments ?? [])
        .filter((share) => share?._sharedFromUserId === request.owner_user_id)
        .map((share) => ({ share, left: share.quantity ?? row.quantity })),
    )
  const lines = (request.gear_request_items ?? [])
    .filter(({ item_status }) => item_status !== 'declined')
    .map((item) => ({ item, units: item.quantity }))
  const count = (isMeant: (share: ProviderAssignment, item: GearRequestItem) => boolean) => {
    for (const line of lines) {
      for (const listed of shares) {
        const units = Math.min(line.units, listed.left)
        if (units <= 0 || !isMeant(listed.share, line.item)) continue
        line.units -= units
        listed.left -= units
      }
    }
  }
  count((share, { id }) => share.id === supplierIdOf(request, id))
  count((share, item) => isFor(request, item)(share))
  return lines.filter(({ units }) => units > 0)
}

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

/** Whether the crew has written a thing down by itself, such as at the owner's counter, and nobody supplies it yet. */
const isAwaited = (item: GearRequestItem) => (row: GearItem) =>
  !isCanceled(row) &&
  !assignmentsOf(row).length &&
  ((!!item.device_library_item_id && row.deviceLibraryItemId === item.device_library_item_id) ||
    (nameKey(item.item_label) !== '' && isSameName(row.name, item.item_label)))

/** The lists with that row as its supplier brings it. */
const withSupplied = (
  categories: Category[],
  awaited: GearItem,
  { quantity, providerAssignments }: GearItem,
) =>
  categories.map((category) =>
    category.items.includes(awaited)
      ? {
          ...category,
          items: category.items.map((row) =>
            row === awaited
              ? { ...row, quantity: Math.max(row.quantity, quantity), providerAssignments }
              : row,
          ),
        }
      : category,
  )

/**
 * The project with all that was agreed on its gear list: where the crew has written it down, else beside what came by the
 * same request or in a category of its own.
 */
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
    const listed = all.find(({ items: rows }) => rows.some(({ id }) => id === row.id))
    const known = listed ?? all.find(isBeside)
    // Gear for single days has rows of its own.
    const places = known && temporaryGear.includes(known) ? [known] : categories
    const awaited = listed ? undefined : places.flatMap(({ items: rows }) => rows).find(isAwaited(item))
    if (awaited) {
      categories = withSupplied(categories, awaited, row)
      temporaryGear = withSupplied(temporaryGear, awaited, row)
      continue
    }
    if (known && temporaryGear.includes(known)) {
      temporaryGear = place(temporaryGear, known)
      continue
    }
    const own = stableId(`gear-request:${request.id}:category`)
    const found = known
      ? { categories, index: categories.indexOf(known) }
      : findOrCreateCategory(categories, categoryName, own)
    categories = place(found.categories, found.categories[found.index])
  }
  return unlisted.length ? { ...project, categories, temporaryGear } : project
}
