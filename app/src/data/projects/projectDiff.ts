/*
 * Compares two states of a project's gear and says what became of each item. Items are matched by
 * id across all categories, so one that changes its category is reported as moved instead of
 * removed and added. `computeDiff` indexes both sides, reads each compared field in a normalized
 * form and collects the changes in a map by id; `filterCategoriesByDiff` later uses that map to
 * pick the rows for a view. Providers are compared by key, and `withProvidersNamed` puts in the
 * names afterwards.
 */
import { roundMoney } from '@common/money'
import { compareTexts } from '@/shared/utils/compareTexts'
import { trimmedText } from '@/shared/utils/shape'
import type { Category, GearItem, ProjectSnapshot } from '@/types'
import { assignmentsOf } from './gear-list/assignments'
import { type ProviderNameContext, providerAssignmentKey, providersText } from './gear-list/providers'

/**
 * Both values are as the readers return them, not as stored: a missing quantity appears as 1.
 */
export interface FieldChange {
  from: string | number
  to: string | number
}

type ComparedField = 'name' | 'quantity' | 'details' | 'status' | 'providers'
export type ChangedField = ComparedField | 'price'

export type ItemChange =
  | { type: 'added' | 'unchanged' | 'removed' }
  | {
      type: 'modified'
      changes?: Partial<Record<ChangedField, FieldChange>>
      /**
       * The category in the older state, under the name it had then. A modified item from
       * `computeDiff` has `changes`, `movedFrom` or both.
       */
      movedFrom?: { categoryId: string; categoryName: string }
      /** The row then and now, where others supply it: `changes` has the keys of its providers, and no names. */
      supplied?: { from: GearItem; to: GearItem }
    }

/**
 * A rename holds the old name alone; the new one is on the current category.
 */
export type CategoryChange = { type: 'added' | 'removed' } | { type: 'renamed'; oldName: string }

/**
 * The place of an item on one side. `indexItems` records it for every item with an id, and those
 * missing from the newer side become the removed items.
 */
export interface RemovedItem {
  item: GearItem
  category: Category
  categoryId: string
  categoryName: string
  /**
   * Counted through the permanent categories and on through the temporary ones, so temporary gear
   * sorts last.
   */
  categoryIndex: number
  itemIndex: number
  /** Whether the item stood in the temporary gear. */
  isTemporary: boolean
}

export interface ProjectDiff {
  summary: { added: number; modified: number; removed: number }
  /**
   * Holds the ids of both sides, including those of removed items, which the current categories no
   * longer contain.
   */
  itemChangesById: Map<string, ItemChange>
  removedItems: RemovedItem[]
  categoryChanges: Map<string, CategoryChange>
}

type Side = Pick<ProjectSnapshot, 'categories' | 'temporaryGear'>

/** Temporary gear is compared when both sides know it: older snapshots hold the permanent list only. */
function categoriesOf(side: Side, other: Side): { categories: Category[]; permanentCount: number } {
  const permanent = side.categories ?? []
  // An empty list counts as known; a missing one leaves temporary gear out on both sides.
  // Otherwise a snapshot without it would make every temporary item look added.
  const temporary = side.temporaryGear && other.temporaryGear ? side.temporaryGear : []
  return { categories: [...permanent, ...temporary], permanentCount: permanent.length }
}

function indexItems({ categories, permanentCount }: ReturnType<typeof categoriesOf>) {
  // Ids are expected to be unique over all categories: with a duplicate, the later place replaces
  // the earlier one.
  const places = new Map<string, RemovedItem>()
  categories.forEach((category, categoryIndex) => {
    category.items?.forEach((item, itemIndex) => {
      // Without an id there is nothing to match by, so such an item gets no entry and is not
      // counted.
      if (!item?.id) return
      places.set(item.id, {
        item,
        category,
        categoryId: category.id,
        categoryName: category.name,
        categoryIndex,
        itemIndex,
        isTemporary: categoryIndex >= permanentCount,
      })
    })
  })
  return places
}

/** Who supplies an item. The split counts only among several: one provider always covers the quantity. */
function providersOf(item: GearItem): string {
  const list = assignmentsOf(item)
  return list
    .map((assignment) => {
      const key = providerAssignmentKey(assignment) ?? ''
      // The owner of own gear is stamped on later, without anybody changing the provider.
      const name = key.startsWith('owned') ? 'owned' : key
      // With two providers, quantities 2 and none give "x 2, y 1". The sort below makes the order
      // of assignments irrelevant.
      return list.length > 1 ? `${name} ${Number(assignment.quantity) || 1}` : name
    })
    .sort()
    .join(', ')
}

/** What providers ask for all units, a day. */
const priceOf = (item: GearItem): number | '' =>
  roundMoney(assignmentsOf(item).reduce((sum, { customRate }) => sum + (Number(customRate) || 0), 0)) || ''

/**
 * Readers must return plain strings or numbers, because the results are compared with `!==`; a
 * fresh object would differ each time.
 */
type Readers = Partial<Record<ChangedField, (item: GearItem) => string | number>>

/**
 * Defaults are filled in before comparing, so a missing status equals 'needed' and a quantity of 0
 * or none equals 1.
 */
const comparedFields: Required<Pick<Readers, ComparedField>> = {
  name: (item) => trimmedText(item.name),
  quantity: (item) => Number(item.quantity) || 1,
  details: (item) => trimmedText(item.details),
  status: (item) => item.status || 'needed',
  providers: providersOf,
}

/** What differs between two states of one item; undefined when nothing does. */
export function changedFields(before: GearItem, after: GearItem, fields: Readers = comparedFields) {
  // The same object cannot differ from itself, which spares reading its fields.
  if (before === after) return undefined
  const changes: Partial<Record<ChangedField, FieldChange>> = {}
  for (const [field, read] of Object.entries(fields) as [
    ChangedField,
    (item: GearItem) => string | number,
  ][]) {
    const from = read(before)
    const to = read(after)
    if (from !== to) changes[field] = { from, to }
  }
  // Gives undefined instead of an empty object, so callers can test the result for truth.
  return Object.keys(changes).length ? changes : undefined
}

/** What changed since the baseline; undefined when there is none. Prices are not everybody's business. */
export function computeDiff(
  baselineSnapshot: Side | null | undefined,
  current: Side | null | undefined,
  { withPrices = false } = {},
): ProjectDiff | undefined {
  // No baseline is different from an empty one: against an empty gear list, everything is added.
  if (!baselineSnapshot || !current) return undefined
  const before = indexItems(categoriesOf(baselineSnapshot, current))
  // What others of a shared project have exported comes without prices.
  const knowsPrices = withPrices && [...before.values()].some(({ item }) => priceOf(item))
  // `priceOf` gives '' for no price, so against a baseline without any, each priced item would
  // otherwise count as modified.
  const fields = knowsPrices ? { ...comparedFields, price: priceOf } : comparedFields
  const after = indexItems(categoriesOf(current, baselineSnapshot))
  const summary = { added: 0, modified: 0, removed: 0 }
  const itemChangesById = new Map<string, ItemChange>()
  for (const [id, place] of after) {
    const old = before.get(id)
    if (!old) {
      itemChangesById.set(id, { type: 'added' })
      summary.added++
      continue
    }
    const changes = changedFields(old.item, place.item, fields)
    // Compares category ids, so renaming a category or reordering its rows moves nothing.
    const moved = old.categoryId !== place.categoryId
    if (!changes && !moved) {
      itemChangesById.set(id, { type: 'unchanged' })
      continue
    }
    const { categoryId, categoryName } = old
    // Spreading undefined or false adds no key, so the entry has just the parts that apply.
    // `supplied` keeps both rows because the provider keys in `changes` are not fit for display.
    itemChangesById.set(id, {
      type: 'modified',
      ...(changes && { changes }),
      ...(moved && { movedFrom: { categoryId, categoryName } }),
      ...(changes?.providers && { supplied: { from: old.item, to: place.item } }),
    })
    summary.modified++
  }
  const removedItems = [...before.values()].filter(({ item }) => !after.has(item.id))
  for (const { item } of removedItems) itemChangesById.set(item.id, { type: 'removed' })
  summary.removed = removedItems.length
  // Follows the older list by category, then by name regardless of case; the old row decides
  // between equal names.
  removedItems.sort(
    (a, b) =>
      a.categoryIndex - b.categoryIndex ||
      compareTexts(String(a.item.name ?? '').toLowerCase(), String(b.item.name ?? '').toLowerCase()) ||
      a.itemIndex - b.itemIndex,
  )
  return {
    summary,
    itemChangesById,
    removedItems,
    categoryChanges: diffCategories(baselineSnapshot, current),
  }
}

/** The change with the names of providers in place of their keys. */
export function withProvidersNamed(change: ItemChange, names: ProviderNameContext): ItemChange {
  if (change.type !== 'modified' || !change.supplied) return change
  // Taking `supplied` out marks the change as named: passing the result in again returns it as it
  // is.
  const { supplied, ...others } = change
  const providers = { from: providersText(supplied.from, names), to: providersText(supplied.to, names) }
  return { ...others, changes: { ...change.changes, providers } }
}

/** The categories that were added, renamed or removed, by id. */
export function diffCategories(baselineSnapshot: Side, current: Side): Map<string, CategoryChange> {
  // Follows the same rule for temporary gear as the items, so both parts of a diff cover the same
  // categories.
  const byId = (side: Side, other: Side) =>
    new Map(
      categoriesOf(side, other)
        .categories.filter(({ id }) => id)
        .map((category) => [category.id, String(category.name ?? '')]),
    )
  const before = byId(baselineSnapshot, current)
  const after = byId(current, baselineSnapshot)
  const changes = new Map<string, CategoryChange>()
  for (const [id, name] of after) {
    const oldName = before.get(id)
    // Tests for undefined and not for a falsy value, since an unnamed category is stored as '' and
    // naming it is a rename.
    if (oldName === undefined) changes.set(id, { type: 'added' })
    else if (oldName !== name) changes.set(id, { type: 'renamed', oldName })
  }
  for (const id of before.keys()) {
    if (!after.has(id)) changes.set(id, { type: 'removed' })
  }
  return changes
}

export type DiffFilter = 'all' | 'added' | 'modified' | 'unchanged' | 'removed'

/** The categories that a gear list shows under one filter of changes. */
export function filterCategoriesByDiff(
  categories: Category[] | null | undefined,
  itemChangesById: ReadonlyMap<string, ItemChange> | null | undefined,
  mode: DiffFilter,
  removedItems: readonly RemovedItem[] = [],
): Category[] {
  if (!categories) return []
  if (mode === 'all' || !itemChangesById) return categories
  // Removed items are no longer in `categories`, so their groups are built from the older state,
  // in the sorted order of `removedItems`.
  if (mode === 'removed' && removedItems.length) {
    const groups = new Map<string, Category>()
    for (const { item, category, categoryId, categoryName } of removedItems) {
      if (!categoryId) continue
      const group = groups.get(categoryId) ?? {
        id: categoryId,
        name: categoryName || category?.name || categoryId,
        notes: '',
        items: [],
      }
      // Marks a copy; the item itself still belongs to the baseline's snapshot.
      group.items.push({ ...item, _isRemoved: true })
      groups.set(categoryId, group)
    }
    return [...groups.values()]
  }
  // Categories without a matching row are left out, and the others are copied with fewer items. A
  // moved item shows under its new category.
  return categories.flatMap((category) => {
    const items = category.items.filter(({ id }) => itemChangesById.get(id)?.type === mode)
    return items.length ? [{ ...category, items }] : []
  })
}
