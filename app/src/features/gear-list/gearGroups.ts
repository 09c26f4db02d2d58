import {
  computeDiff,
  type DiffFilter,
  filterCategoriesByDiff,
  type GearLine,
  type GearSection,
  groupTemporaryGearByCard,
  linesOf,
  sectionOf,
} from '@/data/projects'
import type { Category, Project } from '@/types'
import type { GearMatches } from './search/useGearMatches'

export interface GearGroup {
  id: string
  /** The categories behind the group: one, or several of a package card. */
  categoryIds: readonly string[]
  /** The dated card of a temporary camera package. */
  isCard: boolean
  isTemporary: boolean
  /** Only some rows of the category are there: what would reach all of them isn't offered. */
  isPart?: true
  /** What a category was called that is gone now. */
  formerName?: string
  rows: readonly GearLine[]
}

export interface GearGroupOptions {
  section: GearSection
  viewMode: 'permanent' | 'temporary'
  folded: ReadonlySet<string>
  /** The rows that a search found; null without a search. */
  matches: GearMatches | null
  isReordering: boolean
  /** Which changes since the last export are shown. */
  filter: DiffFilter
  /** Whether removed rows stand among the others. */
  hasMarks: boolean
  /** The row in which somebody types: it stays, whatever becomes of it. */
  editedId: string | null
}

// Each letter of a search looks through the same categories.
const knownLines = new WeakMap<Category, readonly GearLine[]>()

function allLinesOf(category: Category): readonly GearLine[] {
  let lines = knownLines.get(category)
  if (!lines) {
    lines = linesOf(category)
    knownLines.set(category, lines)
  }
  return lines
}

/** What a search leaves of some lines: of a gear set the rows that it found. */
function foundLines(lines: readonly GearLine[], matches: GearMatches): GearLine[] {
  const isShown = (id: string) => matches.get(id) !== 0
  return lines.flatMap((line): GearLine[] => {
    if (line.kind !== 'set') return isShown(line.id) ? [line] : []
    const itemIds = line.itemIds.filter(isShown)
    return itemIds.length ? [{ ...line, itemIds }] : []
  })
}

const removedLine = (categoryId: string, itemId: string): GearLine => ({
  kind: 'removed',
  id: `removed-${itemId}`,
  categoryId,
  itemId,
})

/** Rows of the last export that are gone now, by the category in which they stood. */
function removedLines(project: Project): Map<string, GearLine[]> {
  const before = project.baseline?.snapshot
  const removed = new Map<string, GearLine[]>()
  if (!before) return removed
  const present = new Set<string>()
  for (const list of [project.categories, project.temporaryGear]) {
    for (const category of list) {
      for (const item of category.items) present.add(item.id)
    }
  }
  for (const list of [before.categories ?? [], before.temporaryGear ?? []]) {
    for (const category of list) {
      for (const { id } of category.items ?? []) {
        if (!present.has(id)) {
          removed.set(category.id, [...(removed.get(category.id) ?? []), removedLine(category.id, id)])
        }
      }
    }
  }
  return removed
}

/** Only the rows of one kind of change, of the whole list; undefined without a filter, or a version to compare with. */
function changedGroups(project: Project, options: GearGroupOptions): GearGroup[] | undefined {
  const { filter, editedId, matches, viewMode, isReordering } = options
  const diff = filter === 'all' || isReordering ? undefined : computeDiff(project.baseline?.snapshot, project)
  if (!diff) return undefined
  const { itemChangesById, removedItems } = diff
  if (editedId && itemChangesById.has(editedId)) itemChangesById.set(editedId, { type: filter as 'added' })
  const toGroup = (category: Category, isTemporary: boolean, rows: readonly GearLine[]): GearGroup => ({
    id: category.id,
    categoryIds: [category.id],
    isCard: false,
    isTemporary,
    isPart: true,
    rows,
  })
  if (filter === 'removed') {
    // A search knows what is on the list.
    if (matches) return []
    const present = new Set([...project.categories, ...project.temporaryGear].map(({ id }) => id))
    return filterCategoriesByDiff(project.categories, itemChangesById, filter, removedItems).map(
      (category) => ({
        ...toGroup(
          category,
          removedItems.some(({ categoryId, isTemporary }) => isTemporary && categoryId === category.id),
          category.items.map(({ id }) => removedLine(category.id, id)),
        ),
        ...(!present.has(category.id) && { formerName: category.name }),
      }),
    )
  }
  const lists = matches ? [viewMode === 'temporary'] : [false, true]
  return lists.flatMap((isTemporary) =>
    filterCategoriesByDiff(
      isTemporary ? project.temporaryGear : project.categories,
      itemChangesById,
      filter,
    ).flatMap((category) => {
      const rows = matches ? foundLines(linesOf(category), matches) : linesOf(category)
      return rows.length ? [toGroup(category, isTemporary, rows)] : []
    }),
  )
}

export function buildGearGroups(project: Project, options: GearGroupOptions): GearGroup[] {
  const { section, viewMode, folded, matches, isReordering, hasMarks } = options
  const changed = changedGroups(project, options)
  if (changed) return changed
  const removed = matches || isReordering || !hasMarks ? new Map<string, GearLine[]>() : removedLines(project)
  const blocks =
    viewMode === 'temporary'
      ? groupTemporaryGearByCard(project.temporaryGear)
      : project.categories
          // A search looks through all departments.
          .filter((category) => matches || sectionOf(category) === section)
          .map((category) => ({ kind: 'standalone' as const, category }))
  const groups = blocks.flatMap((block): GearGroup[] => {
    const isCard = block.kind === 'package-card'
    const id = isCard ? block.packageCardId : block.category.id
    const categories = isCard ? block.categories : [block.category]
    const rows = categories.flatMap((category): GearLine[] => {
      const all = allLinesOf(category)
      const lines = [...(matches ? foundLines(all, matches) : all), ...(removed.get(category.id) ?? [])]
      if (!isCard || (matches && !lines.length)) return lines
      return [{ kind: 'heading', id: `heading-${category.id}`, categoryId: category.id }, ...lines]
    })
    if (matches && !rows.length) return []
    const isFolded = isReordering || (folded.has(id) && !matches)
    return [
      {
        id,
        categoryIds: categories.map((category) => category.id),
        isCard,
        isTemporary: viewMode === 'temporary',
        // A card keeps its rows below their headings.
        rows: isFolded ? [] : matches && !isCard ? bestFirst(rows, (row) => rankOf(row, matches)) : rows,
      },
    ]
  })
  if (!matches) return groups
  return bestFirst(groups, ({ rows }) => Math.max(...rows.map((row) => rankOf(row, matches))))
}

/** New rows have no rank yet: they stand last, where they were added. */
const rankOf = (line: GearLine, matches: GearMatches): number =>
  line.kind === 'set'
    ? Math.max(...line.itemIds.map((id) => matches.get(id) ?? 0))
    : (matches.get(line.id) ?? 0)

const bestFirst = <T>(list: readonly T[], rank: (entry: T) => number): T[] =>
  [2, 1, 0].flatMap((wanted) => list.filter((entry) => rank(entry) === wanted))

const sameList = <T>(a: readonly T[], b: readonly T[]) =>
  a.length === b.length && a.every((entry, index) => entry === b[index])

function sameLine(a: GearLine, b: GearLine): boolean {
  if (a.id !== b.id || a.kind !== b.kind || a.categoryId !== b.categoryId) return false
  if (a.kind === 'item') return a.isPlain === (b as typeof a).isPlain
  return a.kind !== 'set' || sameList(a.itemIds, (b as typeof a).itemIds)
}

/** The new groups with every part taken over that is as it was: what did not change renders nothing. */
export function keepGroups(before: readonly GearGroup[], after: GearGroup[]): readonly GearGroup[] {
  const groups = new Map(before.map((group) => [group.id, group]))
  const kept = after.map((group) => {
    const old = groups.get(group.id)
    if (!old) return group
    if (sameList(old.rows, group.rows) && sameList(old.categoryIds, group.categoryIds)) return old
    const lines = new Map(old.rows.map((line) => [line.id, line]))
    const rows = group.rows.map((line) => {
      const oldLine = lines.get(line.id)
      return oldLine && sameLine(oldLine, line) ? oldLine : line
    })
    const categoryIds = sameList(old.categoryIds, group.categoryIds) ? old.categoryIds : group.categoryIds
    return sameList(old.rows, rows) && categoryIds === old.categoryIds ? old : { ...group, rows, categoryIds }
  })
  return sameList(before, kept) ? before : kept
}
