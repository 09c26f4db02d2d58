import { byReadiness, isOwnedGearThere, libraryIdOf } from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { nameKey } from '@/shared/utils/shape'
import type { Category, GearItem, Project, ProviderAssignment } from '@/types'
import { isOwnGear } from './assignments'

/** Says whose gear an assignment means, since "owned" depends on who reads it. */
export interface OwnerStamp {
  ownerUid: string
  ownerName: string
}

export const makeOwnerStamp = (
  uid: string | null | undefined,
  name?: string | null,
): OwnerStamp | undefined => (uid ? { ownerUid: uid, ownerName: name ?? '' } : undefined)

/** The owned gear that can stand for a row: what is in order first, the same device before the same name. */
export function matchOwnedGear(item: GearItem, ownedGear: readonly OwnedGearItem[]): OwnedGearItem[] {
  const libraryId = libraryIdOf(item)
  const name = nameKey(item.name)
  const isSameDevice = (record: OwnedGearItem) => libraryId !== undefined && libraryIdOf(record) === libraryId
  const hasSameName = (record: OwnedGearItem) =>
    name !== '' &&
    [record.label, record.personal_shareable_rental_label, record.name, record.model].some(
      (text) => nameKey(text) === name,
    )
  const present = ownedGear.filter(isOwnedGearThere)
  return [
    ...present.filter(isSameDevice),
    ...present.filter((record) => !isSameDevice(record) && hasSameName(record)),
  ].sort(byReadiness)
}

type Lacks = (assignment: ProviderAssignment) => boolean

/** The categories with the stamp on all own gear that lacks it; the same list when none did. */
function withStamp<T extends Pick<Category, 'items'>>(categories: T[], lacks: Lacks, stamp: OwnerStamp): T[] {
  const lacksStamp: Lacks = (assignment) => isOwnGear(assignment.type) && lacks(assignment)
  const isConcerned = ({ providerAssignments }: GearItem) => !!providerAssignments?.some(lacksStamp)
  if (!categories.some(({ items }) => items.some(isConcerned))) return categories
  return categories.map((category) => {
    if (!category.items.some(isConcerned)) return category
    const items = category.items.map((item) =>
      isConcerned(item)
        ? {
            ...item,
            providerAssignments: item.providerAssignments?.map((assignment) =>
              lacksStamp(assignment) ? { ...assignment, ...stamp } : assignment,
            ),
          }
        : item,
    )
    return { ...category, items }
  })
}

/** Names the user as owner of their own records in the permanent list; the same project when none lacked it. */
export function stampOwnedAssignments(
  project: Project,
  ownedGearIds: ReadonlySet<string>,
  stamp: OwnerStamp,
): Project {
  const lacks: Lacks = ({ ownerUid, ownedGearItemId }) =>
    !ownerUid && !!ownedGearItemId && ownedGearIds.has(ownedGearItemId)
  const categories = withStamp(project.categories, lacks, stamp)
  return categories === project.categories ? project : { ...project, categories }
}

/** The project with the stamp on all own gear that lacks it, on single days, too; the same when none did. */
function stampAllGear(project: Project, lacks: Lacks, stamp: OwnerStamp): Project {
  const categories = withStamp(project.categories, lacks, stamp)
  const temporaryGear = withStamp(project.temporaryGear, lacks, stamp)
  const isSame = categories === project.categories && temporaryGear === project.temporaryGear
  return isSame ? project : { ...project, categories, temporaryGear }
}

/** Names whoever begins to share a project as owner of all gear in it that is "owned" and says no more. */
export const stampBeforeSharing = (project: Project, stamp: OwnerStamp): Project =>
  stampAllGear(project, ({ ownerUid }) => !ownerUid, stamp)

/** Gives the owner's gear their name of today where it bears an outdated one. */
export const renameOwner = (
  project: Project,
  stamp: OwnerStamp,
  isOutdated: (name: string) => boolean,
): Project =>
  stampAllGear(
    project,
    ({ ownerUid, ownerName = '' }) =>
      ownerUid === stamp.ownerUid && ownerName !== stamp.ownerName && isOutdated(ownerName),
    stamp,
  )

const ownedTypes = new Set(['owned_user', 'owned_contact', 'owned', 'shared_connected_crew'])

const dayRate = (record: OwnedGearItem): number | undefined =>
  (record.use_custom_pricing && typeof record.custom_rental_rate_day === 'number'
    ? record.custom_rental_rate_day
    : record.list_price_per_day) ?? undefined

/** Somebody else's record, as they share it. */
export interface SharedGearItem extends OwnedGearItem {
  _priceHidden?: boolean
}

/** What one owned or shared unit costs a day; undefined when that is not known or not shown. */
export function ownedGearDayRate(
  assignment: ProviderAssignment,
  ownedGear: readonly OwnedGearItem[],
  sharedGear: readonly SharedGearItem[] = [],
): number | undefined {
  if (!ownedTypes.has(assignment.type) || !assignment.ownedGearItemId) return undefined
  const find = <T extends OwnedGearItem>(records: readonly T[]) =>
    records.find(({ id }) => id === assignment.ownedGearItemId)
  const own = find(ownedGear)
  if (own) return dayRate(own)
  const shared = find(sharedGear)
  return shared && !shared._priceHidden ? dayRate(shared) : undefined
}
