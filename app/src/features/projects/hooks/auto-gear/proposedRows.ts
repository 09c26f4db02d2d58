import { type GearProposal, insertByCategoryOrder } from '@/data/auto-gear'
import type { CameraPackage, Category, GearItem, Project } from '@/types'
import { findOrCreateCategory } from '../../utils'
import { withSlots } from '../gear-list/cameraSlots'

/** A row that rules would add: the same gear for several cameras or reasons is one row. */
export interface ProposedRow {
  key: string
  name: string
  quantity: number
  category: string
  details: string
  /** The camera of each unit, as rows store it; empty for gear of the whole shoot. */
  slots: string[]
  /** The first rule that asked for it. */
  ruleId: string
  /** The temporary package for whose dates it is needed. */
  packageCardId?: string
}

const fallbackCategory = 'Camera Accessories'

/** "Power for SmallHD Cine 7, Teradek Bolt": what the notes have in common is said once. */
function joinNotes(notes: readonly string[]): string {
  const start = /^(?:.*? )?for /.exec(notes[0] ?? '')?.[0]
  const isShared = start !== undefined && notes.every((note) => note.startsWith(start))
  return isShared ? start + notes.map((note) => note.slice(start.length)).join(', ') : notes.join(', ')
}

/** In the order of the categories. */
export function proposeRows(items: readonly GearProposal[], categoryOrder: readonly string[]): ProposedRow[] {
  const rows = new Map<string, ProposedRow & { notes: Set<string> }>()
  for (const { name, qty, category, notes, cameraAssignment, _addedByRule, packageCardId } of items) {
    const place = category || fallbackCategory
    // Gear of the whole shoot keeps a row of its own, by which the next run finds it.
    const key = JSON.stringify([packageCardId ?? '', place, name.toLowerCase(), !cameraAssignment])
    const row = rows.get(key) ?? {
      key,
      name,
      quantity: 0,
      category: place,
      details: '',
      slots: [],
      ruleId: _addedByRule,
      packageCardId,
      notes: new Set<string>(),
    }
    rows.set(key, row)
    row.quantity += qty
    if (cameraAssignment) row.slots.push(...Array<string>(qty).fill(cameraAssignment))
    if (notes) row.notes.add(notes)
  }
  const placeOf = ({ category }: ProposedRow) => {
    const place = categoryOrder.indexOf(category)
    return place < 0 ? categoryOrder.length : place
  }
  return [...rows.values()]
    .map(({ notes, ...row }) => ({ ...row, details: joinNotes([...notes]) }))
    .sort((a, b) => Number(!!a.packageCardId) - Number(!!b.packageCardId) || placeOf(a) - placeOf(b))
}

interface AddOptions {
  /** A new row for gear that is only named. */
  makeItem: (name: string, quantity: number) => GearItem
  categoryOrder: readonly string[]
  nameOfRule: (ruleId: string) => string
}

const toItem = (row: ProposedRow, { makeItem, nameOfRule }: AddOptions): GearItem => {
  const made = makeItem(row.name, row.quantity)
  const item: GearItem = {
    ...made,
    name: row.name,
    details: row.details || made.details,
    addedByRuleId: row.ruleId,
    addedByRuleName: nameOfRule(row.ruleId),
  }
  return row.slots.length ? withSlots(item, row.slots) : item
}

const cardOf = ({ id, label = '', startDate = '', endDate = '' }: CameraPackage) => ({
  packageCardId: id,
  packageCardLabel: label,
  dateMode: 'range' as const,
  startDate,
  endDate,
})

function addRow(
  project: Project,
  list: Category[],
  row: ProposedRow,
  item: GearItem,
  order: readonly string[],
) {
  const temporary = project.settings?.temporaryCameraPackages?.find(({ id }) => id === row.packageCardId)
  const found = findOrCreateCategory(list, row.category, !!temporary, temporary && cardOf(temporary))
  const target = found.categories[found.index] as Category
  const categories = found.categories === list ? list : insertByCategoryOrder(list, [target], order)
  return categories.map((category) =>
    category === target ? { ...category, items: [...category.items, item] } : category,
  )
}

/** The project with the chosen rows on its lists, and without the rows that rules take off. */
export function applyProposal(
  project: Project,
  rows: readonly ProposedRow[],
  removedIds: ReadonlySet<string>,
  options: AddOptions,
): Project {
  if (!rows.length && !removedIds.size) return project
  const without = (categories: Category[]) =>
    categories.map((category) =>
      category.items.some(({ id }) => removedIds.has(id))
        ? { ...category, items: category.items.filter(({ id }) => !removedIds.has(id)) }
        : category,
    )
  let { categories, temporaryGear } = project
  if (removedIds.size) [categories, temporaryGear] = [without(categories), without(temporaryGear)]
  for (const row of rows) {
    const item = toItem(row, options)
    if (row.packageCardId) temporaryGear = addRow(project, temporaryGear, row, item, options.categoryOrder)
    else categories = addRow(project, categories, row, item, options.categoryOrder)
  }
  return { ...project, categories, temporaryGear }
}
