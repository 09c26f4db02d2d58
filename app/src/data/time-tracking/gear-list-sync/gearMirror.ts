import { isEqual } from '@/shared/utils/difference'
import { stableId } from '@/shared/utils/stableId'
import type { Category, GearItem, Project } from '@/types'
import type { GearAggregate } from './gearUsage'

type GearOfProject = Pick<Project, 'id' | 'categories' | 'temporaryGear'>

const nameKey = (name = '') => name.trim().replace(/\s+/g, ' ').toLowerCase()

/** The row of the regular list that stands for a used piece, if there is one. */
export function findMirrorMatch(
  aggregate: GearAggregate,
  categories: readonly Category[],
): { cat: Category; item: GearItem } | null {
  const { setId, deviceLibraryItemId: device, name } = aggregate
  const stands = (item: GearItem) =>
    setId !== null
      ? item._gearSetId === setId
      : (!!device && (item.deviceLibraryItemId === device || item.device_library_item_id === device)) ||
        (nameKey(name) !== '' && nameKey(item.name) === nameKey(name))
  for (const cat of categories) {
    const item = cat.items.find(stands)
    if (item) return { cat, item }
  }
  return null
}

interface MirroredRow {
  existing?: GearItem
  id?: string
  owner?: string
  name: string
  quantity: number
  usageDates: readonly string[]
  syncKey: string
  memberId?: string | null
  deviceLibraryItemId?: string | null
  gearSetId?: string | null
  gearSetName?: string | null
}

export function buildSyncedTempGearRow({
  existing,
  id = '',
  owner,
  name,
  quantity,
  usageDates,
  syncKey,
  memberId,
  deviceLibraryItemId,
  gearSetId,
  gearSetName,
}: MirroredRow): GearItem {
  const { weight = 0, powerDraw = 0 } = (existing ?? {}) as { weight?: unknown; powerDraw?: unknown }
  const row = {
    id: existing?.id ?? id,
    name,
    quantity: Math.max(1, quantity || 1),
    weight,
    powerDraw,
    notes: existing?.notes ?? '',
    usageDates: [...usageDates],
    _ttSyncKey: syncKey,
    _ttSync: true,
    ...(owner && { _ttOwner: owner }),
    ...(memberId && { _ttMemberId: memberId }),
    ...(deviceLibraryItemId && { deviceLibraryItemId, device_library_item_id: deviceLibraryItemId }),
    ...(gearSetId && { _gearSetId: gearSetId, _gearSetName: gearSetName || '', _isGearSetItem: true }),
  }
  return row
}

/** Equal for two states of which one has nothing to tell the other. */
export const gearUsageSignature = (
  desired: ReadonlyMap<string, GearAggregate>,
  { categories }: Pick<Project, 'categories'>,
): string =>
  [...desired.values()]
    .map((aggregate) => {
      const { syncKey, quantity, usageDates, name, deviceLibraryItemId, members } = aggregate
      const parts = (members ?? []).map((member) =>
        [member.ownedId, member.quantity, member.name, member.deviceLibraryItemId ?? ''].join('~'),
      )
      return [
        syncKey,
        quantity,
        usageDates.join(','),
        name,
        deviceLibraryItemId ?? '',
        parts.join('+'),
        findMirrorMatch(aggregate, categories)?.item.id ?? '',
      ].join('|')
    })
    .sort()
    .join(';')

type IsOwn = (owner: string | undefined, isUsed: boolean) => boolean

interface MirrorOptions {
  syncCategoryName: string
  /** The account whose timesheets these are. What others mirrored is theirs alone: their timesheets are not here. */
  owner: string
  /** How rows name the person who had no account yet. Only where their gear is still in use they are known to be theirs. */
  unnamedOwner?: string
}

/** The project with the days of use of one person's gear. Where nothing changes it is the same object. */
export function applyGearMirror<T extends GearOfProject>(
  project: T,
  desired: ReadonlyMap<string, GearAggregate>,
  { syncCategoryName, owner, unnamedOwner }: MirrorOptions,
): T {
  const isOwn: IsOwn = (uid, isUsed) => uid === owner || (isUsed && uid === unnamedOwner)
  const dates = new Map<string, readonly string[]>()
  const rows: MirroredRow[] = []
  const idOf = (syncKey: string, memberId = '') => stableId([project.id, owner, syncKey, memberId].join('/'))
  for (const aggregate of desired.values()) {
    const { syncKey, name, quantity, usageDates, deviceLibraryItemId, members, setId, setName } = aggregate
    const match = findMirrorMatch(aggregate, project.categories)
    if (match) {
      dates.set(match.item.id, usageDates)
      continue
    }
    const common = { owner, usageDates, syncKey }
    if (!members?.length) {
      rows.push({ ...common, id: idOf(syncKey), name, quantity, deviceLibraryItemId })
      continue
    }
    for (const member of members) {
      rows.push({
        ...common,
        id: idOf(syncKey, member.ownedId),
        name: member.name,
        quantity: member.quantity * quantity,
        memberId: member.ownedId,
        deviceLibraryItemId: member.deviceLibraryItemId,
        gearSetId: setId,
        gearSetName: setName,
      })
    }
  }
  const categories = withUsage(project.categories, dates, owner, isOwn)
  const isMirrored = ({ _ttSyncKey: key, _ttOwner }: GearItem) => !!key && isOwn(_ttOwner, desired.has(key))
  const temporaryGear = withRows(project, rows, syncCategoryName, isMirrored)
  return categories === project.categories && temporaryGear === project.temporaryGear
    ? project
    : { ...project, categories, temporaryGear }
}

/** Writes the days of use onto the regular rows that stand for used gear. */
function withUsage(
  categories: Category[],
  dates: ReadonlyMap<string, readonly string[]>,
  owner: string,
  isOwn: IsOwn,
): Category[] {
  let hasChanged = false
  const next = categories.map((category) => {
    let isTouched = false
    const items = category.items.map((item): GearItem => {
      const used = dates.get(item.id)
      if (!used && !item._ttUsage) return item
      const others = Object.entries(item._ttUsage ?? {}).filter(([uid]) => !isOwn(uid, !!used))
      const usage = Object.fromEntries(used ? [...others, [owner, used]] : others)
      if (isEqual(usage, item._ttUsage ?? {})) return item
      isTouched = true
      const { _ttUsage: _, ...rest } = item
      return Object.keys(usage).length ? { ...rest, _ttUsage: usage } : rest
    })
    if (!isTouched) return category
    hasChanged = true
    return { ...category, items }
  })
  return hasChanged ? next : categories
}

function withRows(
  { id, temporaryGear }: GearOfProject,
  rows: readonly MirroredRow[],
  name: string,
  isMirrored: (item: GearItem) => boolean,
): Category[] {
  const mirror = temporaryGear.find(({ isFromTimeTracking }) => isFromTimeTracking)
  if (!mirror && !rows.length) return temporaryGear
  const before = mirror?.items ?? []
  const fresh = rows.map((row) => {
    const existing = before.find(
      (item) =>
        isMirrored(item) &&
        item._ttSyncKey === row.syncKey &&
        item._ttMemberId === (row.memberId ?? undefined),
    )
    const next = buildSyncedTempGearRow({ ...row, existing })
    return existing && isEqual({ ...existing, ...next }, existing) ? existing : next
  })
  // Rows stay at their places: each device would else move those of the others.
  const kept = before.flatMap((item) => {
    if (!isMirrored(item)) return [item]
    const next = fresh.find((row) => row.id === item.id)
    return next ? [next] : []
  })
  const items = [...kept, ...fresh.filter((row) => !kept.includes(row))]
  const specificDates = [...new Set(items.flatMap(({ usageDates = [] }) => usageDates))].sort()
  if (!items.length) return temporaryGear.filter((category) => category !== mirror)
  const next: Category = {
    // Two devices that begin it at the same time have to mean one category.
    id: stableId(`${id}/time-tracking`),
    name,
    isFromTimeTracking: true,
    ...mirror,
    dateMode: 'specific',
    specificDates,
    items:
      items.length === before.length && items.every((item, index) => item === before[index]) ? before : items,
  }
  if (mirror && isEqual(next, mirror)) return temporaryGear
  return mirror
    ? temporaryGear.map((category) => (category === mirror ? next : category))
    : [...temporaryGear, next]
}

/** Whether a project holds anything that this person's timesheets wrote. */
export const hasMirroredGear = (
  { categories, temporaryGear }: Pick<Project, 'categories' | 'temporaryGear'>,
  owner: string,
): boolean =>
  temporaryGear.some(({ items }) => items.some((item) => item._ttSyncKey && item._ttOwner === owner)) ||
  categories.some(({ items }) => items.some(({ _ttUsage = {} }) => Object.hasOwn(_ttUsage, owner)))
