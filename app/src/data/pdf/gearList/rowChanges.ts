/*
 * Decides what a printed gear list marks as changed: one merged change for each printed row, and
 * for each category the rows that are gone. printedCategories builds the sections in print order
 * and puts back categories that survive only in the diff. changeOfRow looks up the source rows of
 * one printed row in that same diff and folds their changes into a single result.
 */
import type { FieldChange, ItemChange, ProjectDiff } from '@/data/projects'
import type { Category, Department, Project } from '@/types'
import type { PrintedRow } from '../gearRowTransforms'
import type { PdfGroup } from '../snapshotTypes'

export interface RowChange {
  type: ItemChange['type']
  changes?: Record<string, FieldChange>
}

/**
 * Missing, zero or unreadable quantities count as one unit, so the sums below never become NaN.
 */
const quantityOf = (value: unknown) => Number(value) || 1

/** What changed in a printed row, which may stand for several rows of the list. */
export function changeOfRow({ item, sources }: PrintedRow, category: Category, diff: ProjectDiff): RowChange {
  const all = sources.map(({ id }) => diff.itemChangesById.get(id))
  // A mix of added and unchanged rows passes both checks and ends as modified: 2 old units plus 3
  // added ones give a quantity change from 2 to 5.
  if (all.every((change) => change?.type === 'added')) return { type: 'added' }
  if (all.every((change) => !change || change.type === 'unchanged')) return { type: 'unchanged' }
  const changes: Record<string, FieldChange> = {}
  let before = 0
  all.forEach((change, index) => {
    const now = quantityOf(sources[index]?.quantity)
    if (change?.type === 'modified') {
      // The first source row that changed a field wins; later rows do not overwrite it.
      for (const [field, values] of Object.entries(change.changes ?? {})) changes[field] ??= values
      if (change.movedFrom) changes.category ??= { from: change.movedFrom.categoryName, to: category.name }
    }
    const from = change?.type === 'modified' ? change.changes?.quantity?.from : undefined
    if (change?.type !== 'added') before += from === undefined ? now : quantityOf(from)
  })
  // A single source's quantity change must go, because changes is spread last below and would
  // replace the summed one.
  delete changes.quantity
  const now = quantityOf(item.quantity)
  return {
    type: 'modified',
    changes: { ...(before !== now && { quantity: { from: before, to: now } }), ...changes },
  }
}

export interface PrintedCategory {
  category: Category
  /** Rows that the last version still had. */
  removed: Category['items']
  isTemporary: boolean
  /** The provider whose gear begins with this category. */
  group?: PdfGroup
}

const departments: readonly Department[] = ['camera', 'lighting', 'grip', 'audio']

/** The department of a permanent category; dated gear belongs to none. */
export function departmentOf({ category: { department }, isTemporary }: PrintedCategory): Department | null {
  if (isTemporary) return null
  // A missing or unlisted department prints under camera.
  return department && departments.includes(department) ? department : 'camera'
}

function orderOf(printed: PrintedCategory): number {
  const department = departmentOf(printed)
  // Null sorts behind audio, which puts dated gear last.
  return department ? departments.indexOf(department) : departments.length
}

/**
 * The categories by department and the dated gear behind them, each with its removed rows; removed categories
 * stand where they were.
 */
export function printedCategories(
  { categories = [], temporaryGear = [] }: Pick<Project, 'categories' | 'temporaryGear'>,
  diff: ProjectDiff | undefined,
): PrintedCategory[] {
  const printed = [categories, temporaryGear].flatMap((list, half) =>
    (list ?? []).map((category): PrintedCategory => ({ category, removed: [], isTemporary: half === 1 })),
  )
  const byId = new Map(printed.map((entry) => [entry.category.id, entry]))
  for (const { item, category, categoryId, categoryName, categoryIndex, isTemporary } of diff?.removedItems ??
    []) {
    let entry = byId.get(categoryId)
    if (!entry) {
      entry = {
        category: { ...category, id: categoryId, name: categoryName, items: [] },
        removed: [],
        isTemporary,
      }
      // Registering the rebuilt category lets further removed rows with the same id join it
      // instead of opening a second one.
      byId.set(categoryId, entry)
      printed.splice(categoryIndex, 0, entry)
    }
    entry.removed.push(item)
  }
  // The sort is stable, so the splice position still counts within a department.
  return printed.sort((a, b) => orderOf(a) - orderOf(b))
}
