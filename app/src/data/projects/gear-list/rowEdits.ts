import { generateId } from '@/shared/utils/generateId'
import type { Category, GearItem, Project } from '@/types'
import { noteOffList } from '../cameras/offList'
import { categoryIdFor } from './categoryIdFor'
import { findOrCreateCategory } from './findOrCreateCategory'
import { withoutSet, withQuantity } from './gearItemOps'
import { linesOf, sectionOf } from './gearLines'
import { asOwnRow } from './generatedRows'
import { notYetOrdered } from './notYetOrdered'
import { groupTemporaryGearByCard } from './temporaryGear'

const lists = ['categories', 'temporaryGear'] as const
type GearField = (typeof lists)[number]

/** Rows that time tracking writes; only there they can be changed. */
export const isMirrored = (item: GearItem): boolean => !!item._ttSyncKey

/** Applies a change to each category of both lists; what stays the same keeps its identity. */
function mapCategories(
  project: Project,
  change: (category: Category, field: GearField) => Category,
): Project {
  let next = project
  for (const field of lists) {
    const before = project[field]
    const after = before.map((category) => change(category, field))
    if (after.some((category, index) => category !== before[index])) next = { ...next, [field]: after }
  }
  return next
}

export const changeCategory = (
  project: Project,
  categoryId: string,
  change: (category: Category) => Category,
): Project => mapCategories(project, (category) => (category.id === categoryId ? change(category) : category))

export const changeRows = (
  project: Project,
  ids: ReadonlySet<string>,
  change: (item: GearItem) => GearItem,
): Project =>
  mapCategories(project, (category) => {
    const items = category.items.map((item) => (ids.has(item.id) && !isMirrored(item) ? change(item) : item))
    return items.some((item, index) => item !== category.items[index]) ? { ...category, items } : category
  })

export const addRows = (project: Project, categoryId: string, rows: readonly GearItem[]): Project =>
  mapCategories(project, (category) =>
    category.id === categoryId ? { ...category, items: [...category.items, ...rows] } : category,
  )

interface RemovedRow {
  item: GearItem
  categoryId: string
  index: number
}

export function removeRows(
  project: Project,
  ids: ReadonlySet<string>,
): { project: Project; removed: RemovedRow[] } {
  const removed: RemovedRow[] = []
  const next = mapCategories(project, (category) => {
    const items = category.items.filter((item, index) => {
      const goes = ids.has(item.id) && !isMirrored(item)
      if (goes) removed.push({ item, categoryId: category.id, index })
      return !goes
    })
    return items.length === category.items.length ? category : { ...category, items }
  })
  return {
    project: noteOffList(
      next,
      removed.map(({ item }) => item),
    ),
    removed,
  }
}

/** Somebody else may have moved a row meanwhile, which kept it: nobody wants it twice. */
const listedRows = (project: Project): ReadonlySet<string> =>
  new Set(lists.flatMap((field) => project[field].flatMap(({ items }) => items.map(({ id }) => id))))

/** Puts removed categories back to where they were `before`, among whatever the list holds by now. */
export function restoreCategories(project: Project, before: Project, ids: readonly string[]): Project {
  const listed = listedRows(project)
  const restored = (field: GearField): Category[] =>
    before[field].reduce(
      (list, category, index) =>
        ids.includes(category.id) && !list.some(({ id }) => id === category.id)
          ? list.toSpliced(index, 0, {
              ...category,
              items: category.items.filter(({ id }) => !listed.has(id)),
            })
          : list,
      project[field],
    )
  const rows = lists.flatMap((field) =>
    before[field].flatMap(({ id, items }) => (ids.includes(id) ? items : [])),
  )
  return {
    ...noteOffList(project, rows, false),
    categories: restored('categories'),
    temporaryGear: restored('temporaryGear'),
  }
}

/** Puts removed rows back to their places, among whatever the list holds by now. */
export function restoreRows(project: Project, removed: readonly RemovedRow[]): Project {
  const items = removed.map(({ item }) => item)
  const listed = listedRows(project)
  return mapCategories(noteOffList(project, items, false), (category) => {
    const rows = removed.filter(({ categoryId, item }) => categoryId === category.id && !listed.has(item.id))
    if (!rows.length) return category
    const items = [...category.items]
    for (const { item, index } of rows) items.splice(index, 0, item)
    return { ...category, items }
  })
}

/** A copy of its own: not found by the next generation of rows, and in no gear set twice. */
const copyRow = (item: GearItem): GearItem => ({
  ...notYetOrdered(withoutSet(asOwnRow(item))),
  id: generateId(),
})

/** Puts a copy behind each of the rows. */
export function duplicateRows(
  project: Project,
  ids: ReadonlySet<string>,
): { project: Project; copies: string[] } {
  const copies: string[] = []
  const next = mapCategories(project, (category) => {
    const items = category.items.flatMap((item) => {
      if (!ids.has(item.id) || isMirrored(item)) return [item]
      const copy = copyRow(item)
      copies.push(copy.id)
      return [item, copy]
    })
    return items.length === category.items.length ? category : { ...category, items }
  })
  return { project: next, copies }
}

/** Moves rows before another one of a category, or to its end, in the order in which they stand. */
export function moveRows(
  project: Project,
  ids: ReadonlySet<string>,
  target: { categoryId: string; beforeId?: string | null },
): Project {
  const targetField = lists.find((field) => project[field].some(({ id }) => id === target.categoryId))
  if (!targetField || (target.beforeId && ids.has(target.beforeId))) return project
  const moved: GearItem[] = []
  const left: GearItem[] = []
  const without = mapCategories(project, (category, field) => {
    const items = category.items.filter((item) => {
      const goes = ids.has(item.id) && !isMirrored(item)
      // A row that moves between the permanent and the temporary gear becomes the user's own.
      if (goes) moved.push(field === targetField ? item : asOwnRow(item))
      if (goes && field !== targetField) left.push(item)
      return !goes
    })
    return items.length === category.items.length ? category : { ...category, items }
  })
  if (!moved.length) return project
  return mapCategories(noteOffList(without, left), (category) => {
    if (category.id !== target.categoryId) return category
    const index = category.items.findIndex(({ id }) => id === target.beforeId)
    const items = [...category.items]
    items.splice(index < 0 ? items.length : index, 0, ...moved)
    return { ...category, items }
  })
}

/**
 * Moves a row one place up or down: past a gear set as a whole, and into the neighbouring category at an end. Rows of
 * a set stay in it.
 */
export function stepRow(project: Project, itemId: string, step: 1 | -1, shown: readonly string[]): Project {
  const categories = shown.flatMap(
    (categoryId) =>
      project.categories.find(({ id }) => id === categoryId) ??
      project.temporaryGear.find(({ id }) => id === categoryId) ??
      [],
  )
  const place = categories.findIndex(({ items }) => items.some(({ id }) => id === itemId))
  const category = categories[place]
  if (!category) return project
  // Each entry is a row or all rows of one set.
  const lines = linesOf(category).map((line) => (line.kind === 'set' ? line.itemIds : [line.id]))
  const index = lines.findIndex((ids) => ids.includes(itemId))
  const set = lines[index]?.length === 1 ? undefined : lines[index]
  const stops = set ?? lines.map(([first = '']) => first)
  const at = stops.indexOf(itemId)
  const ids = new Set([itemId])
  if (stops[at + step]) {
    const behind = stops[at + 2] ?? (set && lines[index + 1]?.[0]) ?? null
    return moveRows(project, ids, { categoryId: category.id, beforeId: step > 0 ? behind : stops[at - 1] })
  }
  const neighbour = categories[place + step]
  if (!neighbour || set) return project
  return moveRows(project, ids, {
    categoryId: neighbour.id,
    beforeId: step > 0 ? (neighbour.items[0]?.id ?? null) : null,
  })
}

/** Moves whole categories before another one of the same list, or to its end. */
export function moveCategories(project: Project, ids: readonly string[], beforeId: string | null): Project {
  const field = lists.find((name) => project[name].some(({ id }) => id === ids[0]))
  if (!field || (beforeId !== null && ids.includes(beforeId))) return project
  const moved = project[field].filter(({ id }) => ids.includes(id))
  const others = project[field].filter(({ id }) => !ids.includes(id))
  const index = beforeId === null ? -1 : others.findIndex(({ id }) => id === beforeId)
  const next = others.toSpliced(index < 0 ? others.length : index, 0, ...moved)
  return next.every((category, place) => category === project[field][place])
    ? project
    : { ...project, [field]: next }
}

/** Moves rows between the whole shoot and the temporary gear, into the category of the same name there. */
export function moveRowsToList(project: Project, ids: ReadonlySet<string>, to: GearField): Project {
  const from = to === 'categories' ? 'temporaryGear' : 'categories'
  let next = project
  for (const category of project[from]) {
    const rows = category.items.filter((item) => ids.has(item.id) && !isMirrored(item))
    if (!rows.length) continue
    // Cards of camera packages belong to their package: what moves there gets a card of its own.
    const own = next[to].filter(({ packageCardId }) => !packageCardId)
    const isTemporary = to === 'temporaryGear'
    const id = isTemporary ? generateId() : categoryIdFor(next, { name: category.name })
    const { categories, index } = findOrCreateCategory(own, category.name, id, isTemporary)
    const target = categories[index] as Category
    if (!next[to].some(({ id }) => id === target.id)) next = { ...next, [to]: [...next[to], target] }
    next = moveRows(next, new Set(rows.map(({ id }) => id)), { categoryId: target.id })
  }
  return next
}

/** Moves categories past their neighbour of the same department, or past the next dated card. */
export function stepCategories(project: Project, ids: readonly string[], step: 1 | -1): Project {
  const first = [...project.categories, ...project.temporaryGear].find(({ id }) => id === ids[0])
  if (!first) return project
  const isTemporary = project.temporaryGear.includes(first)
  const blocks = isTemporary
    ? groupTemporaryGearByCard(project.temporaryGear).map((block) =>
        block.kind === 'package-card' ? block.categories.map(({ id }) => id) : [block.category.id],
      )
    : project.categories
        .filter((category) => sectionOf(category) === sectionOf(first))
        .map((category) => [category.id])
  const place = blocks.findIndex((block) => block.includes(first.id))
  const neighbour = blocks[place + step]
  if (!neighbour) return project
  const before = step < 0 ? neighbour : blocks[place + 2]
  if (before?.[0]) return moveCategories(project, ids, before[0])
  // The place behind the last category of the department, which need not be the last of the list.
  const list = project[isTemporary ? 'temporaryGear' : 'categories']
  const next = list
    .slice(list.findIndex(({ id }) => id === neighbour.at(-1)) + 1)
    .find(({ id }) => !ids.includes(id))
  return moveCategories(project, ids, next?.id ?? null)
}

/**
 * Brings the rows of a gear set in line with the set as it is now; what a person set on a row stays. What `canJoin`
 * refuses gets no new row.
 */
export function syncSetRows(
  items: readonly GearItem[],
  setId: string,
  fresh: readonly GearItem[],
  canJoin: (row: GearItem) => boolean = () => true,
): GearItem[] {
  const present = items.filter(({ _gearSetId }) => _gearSetId === setId)
  const next = fresh.flatMap((row) => {
    const before = present.find(({ _ownedGearId }) => _ownedGearId === row._ownedGearId)
    if (!before) return canJoin(row) ? row : []
    const { id, status, notes, details, cameraAssignment, cameraAssignments, ...rest } = before
    const kept = { id, status, notes, details, cameraAssignment, cameraAssignments }
    return withQuantity(
      { ...rest, ...row, ...kept, providerAssignments: before.providerAssignments },
      row.quantity,
    )
  })
  const place = items.findIndex(({ _gearSetId }) => _gearSetId === setId)
  const others = items.filter(({ _gearSetId }) => _gearSetId !== setId)
  return others.toSpliced(place < 0 ? others.length : place, 0, ...next)
}
