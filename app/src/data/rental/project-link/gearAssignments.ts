import { libraryIdOf } from '@/data/owned-gear'
import { isCanceled } from '@/data/projects'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { nameKey } from '@/shared/utils/shape'
import type { GearItem, Project, ProviderAssignment } from '@/types'

/** An owned item that a project uses. */
export interface OwnedGearAssignment {
  ownedGearItemId: string
  deviceLibraryItemId: string | undefined
  /** The first row that uses it. */
  projectItem: GearItem
  quantity: number
}

export interface TemporaryOwnedGearAssignment extends OwnedGearAssignment {
  categoryId: string
}

export interface KnownGear {
  ownedGear: readonly OwnedGearItem[]
  sharedGear?: readonly OwnedGearItem[]
  /** Gear of other owners is never guessed by its name. */
  userId?: string | undefined
}

type Matcher = (item: GearItem, assignment: ProviderAssignment) => string | null

const ownedTypes = new Set(['owned_user', 'owned_contact', 'shared_connected_crew', 'owned'])

function indexGear(gear: readonly OwnedGearItem[]) {
  const byDevice = new Map<string, string>()
  const byName = new Map<string, string>()
  const note = (index: Map<string, string>, key: string | undefined, id: string) => {
    if (key && !index.has(key)) index.set(key, id)
  }
  for (const item of gear) {
    note(byDevice, libraryIdOf(item), item.id)
    for (const name of [item.label, item.personal_shareable_rental_label, item.name, item.model])
      note(byName, nameKey(name), item.id)
  }
  return { byDevice, byName }
}

/** Finds the owned item that older assignments don't name: the same device before the same name, own gear first. */
export function createOwnedGearMatcher({ ownedGear, sharedGear = [] }: KnownGear): Matcher {
  // Most lists name all of their gear, and need no index.
  let index: ReturnType<typeof indexGear> | undefined
  return (item, { deviceLibraryItemId }) => {
    index ??= indexGear([...ownedGear, ...sharedGear])
    const device = deviceLibraryItemId || libraryIdOf(item)
    const sameDevice = device ? index.byDevice.get(device) : undefined
    return sameDevice ?? index.byName.get(nameKey(item.name || item.label)) ?? null
  }
}

const unitsOf = (quantity: unknown): number => {
  const units = Number(quantity)
  return Number.isFinite(units) && units > 0 ? units : 1
}

/** What own gear supplies of some rows, each owned item once. */
function collect(items: readonly GearItem[], known: KnownGear, match: Matcher): OwnedGearAssignment[] {
  const found = new Map<string, OwnedGearAssignment>()
  for (const projectItem of items) {
    if (isCanceled(projectItem)) continue
    for (const assignment of projectItem.providerAssignments ?? []) {
      if (!ownedTypes.has(assignment.type)) continue
      const isOthers = !!assignment.ownerUid && assignment.ownerUid !== known.userId
      const id = assignment.ownedGearItemId || (isOthers ? null : match(projectItem, assignment))
      if (!id) continue
      const quantity = unitsOf(assignment.quantity ?? projectItem.quantity)
      const entry = found.get(id)
      if (entry) entry.quantity += quantity
      else {
        const deviceLibraryItemId = assignment.deviceLibraryItemId || libraryIdOf(projectItem)
        found.set(id, { ownedGearItemId: id, deviceLibraryItemId, projectItem, quantity })
      }
    }
  }
  return [...found.values()]
}

export const collectOwnedGearAssignments = (
  { categories }: Pick<Project, 'categories'>,
  known: KnownGear,
): OwnedGearAssignment[] =>
  collect(
    categories.flatMap(({ items }) => items),
    known,
    createOwnedGearMatcher(known),
  )

export function collectTemporaryOwnedGearAssignments(
  { temporaryGear }: Pick<Project, 'temporaryGear'>,
  known: KnownGear,
): TemporaryOwnedGearAssignment[] {
  const match = createOwnedGearMatcher(known)
  return temporaryGear.flatMap(({ id: categoryId, items }) =>
    collect(items, known, match).map((entry) => ({ ...entry, categoryId })),
  )
}
