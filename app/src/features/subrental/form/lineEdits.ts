import type { RentalCategory, RentalTransactionItem } from '@/data/records/rentalTransactions'
import { generateId } from '@/shared/utils/generateId'

type Line = RentalTransactionItem

export interface Lines {
  items?: Line[]
  categories?: RentalCategory[]
}

/** Makes the new lines from those that stand at that moment. */
export type LinesEdit = (values: Lines) => Lines

const mapped =
  (ids: ReadonlySet<string>, change: (line: Line) => Line): LinesEdit =>
  ({ items = [] }) => ({
    // Lines of a linked project follow it.
    items: items.map((line) => (ids.has(line.id) && !line.linked_from_project ? change(line) : line)),
  })

export const changeLines = (ids: readonly string[], patch: Partial<Line>): LinesEdit =>
  mapped(new Set(ids), (line) => ({ ...line, ...patch }))

export const removeLines =
  (ids: readonly string[]): LinesEdit =>
  ({ items = [], categories = [] }) => {
    const kept = items.filter(({ id, linked_from_project }) => linked_from_project || !ids.includes(id))
    const used = new Set(kept.map(({ categoryId }) => categoryId))
    const gone = new Set(items.filter((line) => !kept.includes(line)).map(({ categoryId }) => categoryId))
    // A group goes with its last line, unless somebody wrote a note on it.
    return {
      items: kept,
      categories: categories.filter(({ id, notes }) => used.has(id) || !gone.has(id) || notes?.trim()),
    }
  }

/** The group in which a line stands. That of its id may have been deleted: then it has none. */
export const groupOf = ({ categoryId }: Pick<Line, 'categoryId'>, groups: readonly RentalCategory[]) =>
  groups.find(({ id }) => id === categoryId)?.id

export type GroupFields = Partial<Omit<RentalCategory, 'id'>>

/** Adds an empty group behind the others. */
export const addGroup =
  (group: RentalCategory): LinesEdit =>
  ({ categories = [] }) => ({ categories: [...categories, group] })

export const changeGroup =
  (id: string | null, fields: GroupFields): LinesEdit =>
  ({ categories = [] }) => ({
    categories: categories.map((group) => (group.id === id ? { ...group, ...fields } : group)),
  })

/** Removes a group. Its lines, if it has any, stand without one then. */
export const removeGroup =
  (id: string | null): LinesEdit =>
  ({ categories = [] }) => ({ categories: categories.filter((group) => group.id !== id) })

/** Moves a group up or down among the others. Its lines follow it wherever groups are shown. */
export const moveGroup =
  (id: string | null, step: -1 | 1): LinesEdit =>
  ({ categories = [] }) => {
    const from = categories.findIndex((group) => group.id === id)
    const other = categories[from + step]
    const moved = categories[from]
    return { categories: moved && other ? categories.with(from, other).with(from + step, moved) : categories }
  }

/** Copies lines; each copy stands below its line. */
export const duplicateLines =
  (ids: readonly string[]): LinesEdit =>
  ({ items = [] }) => ({
    items: items.flatMap((line) => {
      if (!ids.includes(line.id)) return [line]
      const { unitIds: _, fulfillment: __, checkedInQuantity: ___, linked_from_project: ____, ...copy } = line
      return [line, { ...copy, id: generateId() }]
    }),
  })

export type NewLine = Omit<Line, 'id' | 'categoryId'> & {
  /** The name of the line's group, which is made where there is none. */
  group?: string
}

/** Adds lines at the end of their groups. Gear that stands there already goes along once more. */
export const addLines =
  (added: readonly NewLine[], categoryId?: string): LinesEdit =>
  ({ items = [], categories = [] }) => {
    const groups = [...categories]
    const lines = [...items]
    for (const { group, ...line } of added) {
      let place = categoryId
      if (!place && group) {
        const known = groups.find(({ name }) => name === group)
        place = known?.id ?? generateId()
        if (!known) groups.push({ id: place, name: group })
      }
      const same = line.gear_id
        ? lines.findIndex(
            (other) =>
              other.gear_id === line.gear_id &&
              groupOf(other, groups) === place &&
              other._gearSetId === line._gearSetId &&
              !other.linked_from_project,
          )
        : -1
      const known = lines[same]
      if (known) lines[same] = { ...known, quantity: (known.quantity ?? 1) + (line.quantity ?? 1) }
      else lines.push({ ...line, id: generateId(), ...(place && { categoryId: place }) })
    }
    return { items: lines, categories: groups }
  }

/** The head of a group stands among its lines, where they are dragged. */
export interface Head {
  id: string
  group: string | null
}

export const headOf = ({ id }: { id: string | null }): string => `head ${id}`

const isHead = (place: Line | Head): place is Head => 'group' in place

/** The order after something was dragged: a line changes its group, and the head of a group takes its lines along. */
export const dragged =
  (places: readonly (Line | Head)[], movedId: string): LinesEdit =>
  ({ categories = [] }) => {
    const heads = places.filter(isHead)
    if (!heads.some(({ id }) => id === movedId)) return { items: regrouped(places, movedId) }
    const order = heads.map(({ group }) => group)
    return { categories: categories.toSorted((a, b) => order.indexOf(a.id) - order.indexOf(b.id)) }
  }

/** The lines in their new order. The one that was dragged belongs to the group below whose head it lies now. */
export function regrouped(places: readonly (Line | Head)[], movedId: string): Line[] {
  // Above all heads is still the first group.
  let group: string | null = places.find(isHead)?.group ?? null
  return places.flatMap((place) => {
    if (isHead(place)) {
      group = place.group
      return []
    }
    if (place.id !== movedId) return [place]
    const { categoryId: _, ...line } = place
    return [group ? { ...line, categoryId: group } : line]
  })
}
