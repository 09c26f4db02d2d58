import type { PickupList } from '@/data/records/project-sections/pickupLists'
import type { Category, Project } from '@/types'
import { type ReturnRow, returnRowsOf } from './gearOwnership'

export interface PickupRow extends ReturnRow {
  /** How many of its units are ticked off. */
  here: number
}

export interface PickupGroup {
  /** The category, or the card of gear that comes for some days only. */
  category: Category
  rows: PickupRow[]
}

/** What was ticked off of a row at its house. Whoever chooses that house again gives the row another id. */
function pickedOf(pickupLists: Project['pickupLists'], { id, houseId = '', item }: ReturnRow) {
  const items = pickupLists?.[houseId]?.items ?? []
  return items.find((one) => one.id === id) ?? items.find((one) => one.id.startsWith(`${item.id}:`))
}

/**
 * How many units of a row go back. Of three stands, two may have come; what the list asks for since then came later, and
 * nobody had to tick it off.
 */
function unitsOut(pickupLists: Project['pickupLists'], row: ReturnRow): number {
  const { here = 0, asked = 0 } = pickedOf(pickupLists, row) ?? {}
  const missing = here ? Math.max(0, asked - here) : 0
  return Math.max(here, row.quantity - missing)
}

/** What one rental house hands over, grouped as on the gear list, with what is ticked off already. */
export function pickupGroupsOf(
  project: Pick<Project, 'categories' | 'temporaryGear' | 'pickupLists'>,
  houseId: string,
): PickupGroup[] {
  const rows = returnRowsOf(project).filter((row) => row.list === 'rental' && row.houseId === houseId)
  return [...project.categories, ...project.temporaryGear].flatMap((category) => {
    const ids = new Set(category.items.map(({ id }) => id))
    const own = rows
      .filter(({ item }) => ids.has(item.id))
      .map((row) => ({ ...row, here: Math.min(row.quantity, pickedOf(project.pickupLists, row)?.here ?? 0) }))
    return own.length ? [{ category, rows: own }] : []
  })
}

/** The list with so many units of a row ticked off. */
export function withPicked(
  list: PickupList | undefined,
  { id, name, quantity }: Pick<ReturnRow, 'id' | 'name' | 'quantity'>,
  here: number,
): PickupList {
  const items = list?.items ?? []
  const picked = { id, name, here, asked: quantity }
  return {
    ...list,
    items: items.some((item) => item.id === id)
      ? items.map((item) => (item.id === id ? { ...item, ...picked } : item))
      : [...items, picked],
  }
}

/**
 * The rows of a return with all that was handed over at the pickups. A camera that broke on set, or a battery too many, may
 * have left the gear list since: its house wants it back all the same.
 */
export function withPickedUp(rows: readonly ReturnRow[], { pickupLists = {} }: Pick<Project, 'pickupLists'>) {
  const isListed = (id: string, houseId: string) =>
    rows.some((row) => row.id === id || (row.houseId === houseId && id.startsWith(`${row.item.id}:`)))
  const gone = Object.entries(pickupLists).flatMap(([houseId, { items }]) =>
    items.flatMap(({ id, here, name }): ReturnRow[] =>
      name && here > 0 && !isListed(id, houseId)
        ? [
            {
              id,
              list: 'rental',
              name,
              quantity: here,
              details: '',
              houseId,
              item: { id, name, quantity: here },
            },
          ]
        : [],
    ),
  )
  return [...rows.map((row) => ({ ...row, quantity: unitsOut(pickupLists, row) })), ...gone]
}
