import { bookedDays, comingItems, isClients, isOwnGear, ownedUnitsOfRow } from '@/data/projects'
import type { ReturnList } from '@/data/records/project-sections/returnLists'
import type { GearItem, Project, ProviderAssignment } from '@/types'
import type { ReturnListKind } from './returnLists'

interface GearOwnership {
  ownedGearByRowId: Map<string, string>
  /** The house of each rental assignment, if it names one. */
  rentalHouseByRowId: Map<string, string | undefined>
  itemNameByOwnedGearId: Map<string, string>
}

type GearLists = Pick<Project, 'categories'> & Partial<Pick<Project, 'temporaryGear'>>

export const rentalRowId = (itemId: string, assignmentId: string): string => `${itemId}:${assignmentId}`

const itemsOf = ({ categories, temporaryGear }: GearLists) =>
  [...(categories ?? []), ...(temporaryGear ?? [])].flatMap(({ items }) => items ?? [])

const ownedIdsOf = ({ _ownedGearId, providerAssignments = [] }: GearItem): string[] => [
  ...new Set(
    [_ownedGearId, ...providerAssignments.map((entry) => entry?.ownedGearItemId)].flatMap((id) => id || []),
  ),
]

/** Whom the gear of a project goes back to. */
export function collectGearOwnership(project: GearLists): GearOwnership {
  const ownership: GearOwnership = {
    ownedGearByRowId: new Map(),
    rentalHouseByRowId: new Map(),
    itemNameByOwnedGearId: new Map(),
  }
  for (const item of itemsOf(project)) {
    for (const id of ownedIdsOf(item)) {
      ownership.ownedGearByRowId.set(id, id)
      ownership.itemNameByOwnedGearId.set(id, item.name)
    }
    for (const assignment of item.providerAssignments ?? []) {
      if (assignment?.type === 'rental')
        ownership.rentalHouseByRowId.set(rentalRowId(item.id, assignment.id), assignment.rentalHouseIds?.[0])
    }
  }
  return ownership
}

export interface ReturnRow {
  id: string
  list: 'owned' | 'rental'
  name: string
  quantity: number
  details: string
  /** The house that gets it back; own gear, and rented gear of an unnamed house, have none. */
  houseId?: string | undefined
  /** Who gets the gear back, where that is no house: somebody of the crew, or the client. */
  supplier?: ProviderAssignment | undefined
  item: GearItem
}

interface Use {
  units: number
  /** The days on which the gear is there; absent for the whole shoot. */
  days?: readonly number[]
}

/** The most units that are out at once: on other days it is the same piece again. */
function mostAtOnce(uses: readonly Use[]): number {
  const onDays = new Map<number, number>()
  let always = 0
  for (const { units, days } of uses) {
    if (!days) always += units
    else {
      for (const day of days.length ? days : [0]) onDays.set(day, (onDays.get(day) ?? 0) + units)
    }
  }
  return always + Math.max(0, ...onDays.values())
}

/** Brought by people of the project or by connections, who want it back like a house does. */
const isLent = (assignment: ProviderAssignment | undefined) =>
  assignment !== undefined &&
  (assignment.type === 'crewmember' || assignment.type === 'shared_connected_crew' || isClients(assignment))

/** Somebody's own gear that is in no inventory: it goes back to whoever has brought it all the same. */
const isUnlistedOwn = (assignment: ProviderAssignment | undefined, { _ownedGearId }: GearItem) =>
  isOwnGear(assignment?.type) && !assignment?.ownedGearItemId && !_ownedGearId

/** The client pays for what is lost, except for their own. */
export const isBillable = ({ supplier }: ReturnRow): boolean => !supplier || !isClients(supplier)

/** Everything that has to come back, in the order of the gear list. */
export function returnRowsOf({ categories, temporaryGear = [] }: GearLists): ReturnRow[] {
  const rows = new Map<string, ReturnRow>()
  const ownUses = new Map<string, Use[]>()
  const lists = [
    { items: comingItems(categories) },
    ...temporaryGear.map((category) => ({ items: comingItems([category]), days: bookedDays(category) })),
  ]
  for (const { items, ...booked } of lists) {
    for (const item of items) {
      const { name, details = '', providerAssignments = [] } = item
      const common = { name, details, item }
      const borrowed = new Set(providerAssignments.filter(isLent).map((entry) => entry.ownedGearItemId))
      for (const [id, units] of ownedUnitsOfRow(item)) {
        if (borrowed.has(id)) continue
        // One piece of own gear may stand on several rows.
        const uses = [...(ownUses.get(id) ?? []), { units: units || item.quantity, ...booked }]
        ownUses.set(id, uses)
        rows.set(id, { ...common, id, list: 'owned', ...rows.get(id), quantity: mostAtOnce(uses) })
      }
      for (const assignment of providerAssignments) {
        const isRented = assignment?.type === 'rental'
        if (isRented || isLent(assignment) || isUnlistedOwn(assignment, item)) {
          const id = rentalRowId(item.id, assignment.id)
          const [houseId] = assignment.rentalHouseIds ?? []
          rows.set(id, {
            ...common,
            id,
            list: 'rental',
            quantity: assignment.quantity || item.quantity,
            houseId,
            ...(!isRented && { supplier: assignment }),
          })
        }
      }
    }
  }
  return [...rows.values()]
}

/**
 * What is missing although its row has left the gear list: it is still to be found or billed. Marks of earlier versions
 * don't say what it was; on an invoice their ids would stand in place of names.
 */
export const lostRowsOf = (
  kind: ReturnListKind,
  list: ReturnList | null,
  rows: readonly ReturnRow[],
): ReturnRow[] =>
  (list?.items ?? []).flatMap(({ id, condition, row }) =>
    row && condition === 'missing' && !rows.some((listed) => listed.id === id)
      ? {
          id,
          list: kind,
          details: '',
          ...row,
          item: { id, name: row.name, quantity: row.quantity },
        }
      : [],
  )
