import { comingItems, isOwnGear } from '@/data/projects'
import type { GearItem, Project } from '@/types'

interface GearOwnership {
  ownedGearByRowId: Map<string, string>
  /** The house of each rental assignment, if it names one. */
  rentalHouseByRowId: Map<string, string | undefined>
  itemNameByOwnedGearId: Map<string, string>
}

type GearLists = Pick<Project, 'categories'>

export const rentalRowId = (itemId: string, assignmentId: string): string => `${itemId}:${assignmentId}`

const itemsOf = ({ categories }: GearLists) => (categories ?? []).flatMap(({ items }) => items ?? [])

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
    for (const assignment of item.providerAssignments ?? [])
      if (assignment?.type === 'rental')
        ownership.rentalHouseByRowId.set(rentalRowId(item.id, assignment.id), assignment.rentalHouseIds?.[0])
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
  houseId?: string
  item: GearItem
}

/** Everything that has to come back, in the order of the gear list. */
export function returnRowsOf({ categories }: GearLists): ReturnRow[] {
  const rows = new Map<string, ReturnRow>()
  const add = (row: ReturnRow) => {
    const known = rows.get(row.id) // one piece of own gear may stand on several rows
    rows.set(row.id, known ? { ...known, quantity: known.quantity + row.quantity } : row)
  }
  for (const item of comingItems(categories)) {
    const { name, details = '', providerAssignments = [] } = item
    const common = { name, details, item }
    for (const id of ownedIdsOf(item)) {
      const assignment = providerAssignments.find(
        (entry) => entry?.ownedGearItemId === id && isOwnGear(entry.type),
      )
      add({ ...common, id, list: 'owned', quantity: assignment?.quantity || item.quantity })
    }
    for (const assignment of providerAssignments)
      if (assignment?.type === 'rental')
        add({
          ...common,
          id: rentalRowId(item.id, assignment.id),
          list: 'rental',
          quantity: assignment.quantity || item.quantity,
          houseId: assignment.rentalHouseIds?.[0],
        })
  }
  return [...rows.values()]
}
