import {
  type GearProposal,
  isOpenRow,
  type RewordedRow,
  reasonsOf,
  type SurplusUnits,
  withoutUnits,
} from '@/data/auto-gear'
import {
  camerasOf,
  categoryIdFor,
  changeRows,
  findOrCreateCategory,
  insertByCategoryOrder,
  isWordedByRule,
  packageCardOf,
  slotsOf,
  withNeededQuantity,
  withSlots,
} from '@/data/projects'
import type { Category, GearItem, Project } from '@/types'

/** A row that rules would add: the same gear for several cameras or reasons is one row. */
export interface ProposedRow {
  key: string
  name: string
  quantity: number
  category: string
  /** The reasons why the gear is needed, as the rules say them. */
  notes: string[]
  /** The camera of each unit, as rows store it; empty for gear of the whole shoot. */
  slots: string[]
  /** The first rule that asked for it. */
  ruleId: string
  /** The temporary package for whose dates it is needed. */
  packageCardId?: string
  /** Units that leave the list for this row. */
  replaces: SurplusUnits[]
}

const fallbackCategory = 'Camera Accessories'

/** The proposed gear as rows, in the order of the categories. */
export function proposeRows(items: readonly GearProposal[], categoryOrder: readonly string[]): ProposedRow[] {
  const rows = new Map<string, ProposedRow>()
  for (const item of items) {
    const { name, qty, category, notes, cameraAssignment, _addedByRule, packageCardId, replaces } = item
    const place = category || fallbackCategory
    // Gear of the whole shoot keeps a row of its own, by which the next run finds it.
    const key = JSON.stringify([packageCardId ?? '', place, name.toLowerCase(), !cameraAssignment])
    const row = rows.get(key) ?? {
      key,
      name,
      quantity: 0,
      category: place,
      notes: [],
      slots: [],
      ruleId: _addedByRule,
      packageCardId,
      replaces: [],
    }
    rows.set(key, row)
    if (replaces) row.replaces.push(...replaces)
    row.quantity += qty
    if (cameraAssignment) row.slots.push(...Array<string>(qty).fill(cameraAssignment))
    if (notes && !row.notes.includes(notes)) row.notes.push(notes)
  }
  const placeOf = ({ category }: ProposedRow) => {
    const place = categoryOrder.indexOf(category)
    return place < 0 ? categoryOrder.length : place
  }
  return [...rows.values()].sort(
    (a, b) => Number(!!a.packageCardId) - Number(!!b.packageCardId) || placeOf(a) - placeOf(b),
  )
}

const listOf = ({ categories, temporaryGear }: Project, { packageCardId }: ProposedRow): Category[] =>
  packageCardId ? temporaryGear.filter((category) => category.packageCardId === packageCardId) : categories

/** The rows that earlier runs made for the same gear. */
const earlierRows = (project: Project, row: ProposedRow): GearItem[] =>
  listOf(project, row)
    .flatMap(({ items }) => items)
    .filter(
      ({ addedByRuleId, generatedAs, name }) =>
        addedByRuleId && (generatedAs?.name ?? name).toLowerCase() === row.name.toLowerCase(),
    )

/** Units that rules put on the list before. */
export const countEarlier = (project: Project, row: ProposedRow): number =>
  earlierRows(project, row).reduce((sum, { quantity }) => sum + quantity, 0)

interface AddOptions {
  /** A new row for gear that is only named. */
  makeItem: (name: string, quantity: number) => GearItem
  categoryOrder: readonly string[]
  nameOfRule: (ruleId: string) => string
  /** Puts the notes of rules into words. */
  describe: (notes: readonly string[]) => string
  /** Somebody wants the gear although the conditions of its rule do not hold. */
  isForced?: boolean
}

const toItem = (row: ProposedRow, { makeItem, nameOfRule, describe, isForced }: AddOptions): GearItem => {
  const { name, quantity, notes, ruleId, slots } = row
  const made = makeItem(name, quantity)
  const details = describe(notes) || made.details
  const item: GearItem = {
    ...made,
    name,
    details,
    addedByRuleId: ruleId,
    addedByRuleName: nameOfRule(ruleId),
    generatedAs: {
      name,
      quantity,
      details: notes.join('\n'),
      wording: details,
      ...(isForced && { isForced }),
    },
  }
  return slots.length ? withSlots(item, slots) : item
}

/** A row with new reasons. What a person wrote in place of them stays. */
function withReasons(item: GearItem, notes: readonly string[], { describe }: AddOptions): GearItem {
  const { generatedAs } = item
  if (!generatedAs || notes.join('\n') === generatedAs.details) return item
  const details = isWordedByRule(item) ? describe(notes) : item.details
  return { ...item, details, generatedAs: { ...generatedAs, details: notes.join('\n'), wording: details } }
}

/** The row with the units that are missing now. */
function raiseRow(item: GearItem, row: ProposedRow, options: AddOptions): GearItem {
  const { generatedAs } = item
  const explained = withReasons(item, [...new Set([...reasonsOf(item), ...row.notes])], options)
  const raised = {
    ...withNeededQuantity(explained, item.quantity + row.quantity),
    generatedAs: {
      ...explained.generatedAs,
      name: row.name,
      quantity: (generatedAs?.quantity ?? item.quantity) + row.quantity,
    },
  }
  return row.slots.length ? withSlots(raised, [...slotsOf(item), ...row.slots]) : raised
}

function addRow(
  project: Project,
  list: Category[],
  row: ProposedRow,
  item: GearItem,
  order: readonly string[],
) {
  const temporary = project.settings?.temporaryCameraPackages?.find(({ id }) => id === row.packageCardId)
  const card = temporary && packageCardOf(temporary)
  const id = categoryIdFor(project, { name: row.category, packageCardId: card?.packageCardId })
  const found = findOrCreateCategory(list, row.category, id, !!temporary, card)
  const target = found.categories[found.index] as Category
  const categories = found.categories === list ? list : insertByCategoryOrder(list, [target], order)
  return categories.map((category) =>
    category === target ? { ...category, items: [...category.items, item] } : category,
  )
}

const replaceItem = (list: Category[], item: GearItem, next: GearItem): Category[] =>
  list.map((category) =>
    category.items.includes(item)
      ? { ...category, items: category.items.map((other) => (other === item ? next : other)) }
      : category,
  )

/** The list without some units of a row; without the row when none is left. */
function takeOff(list: Category[], { id, cameras, notes }: SurplusUnits, options: AddOptions): Category[] {
  const lower = (item: GearItem): GearItem[] => {
    if (item.id !== id) return [item]
    const rest = withoutUnits(item, cameras)
    return rest ? [withReasons(rest, notes, options)] : []
  }
  return list.map((category) =>
    category.items.some((item) => item.id === id)
      ? { ...category, items: category.items.flatMap(lower) }
      : category,
  )
}

export interface ProposalChoice {
  rows: readonly ProposedRow[]
  /** Units that no rule asks for any more. */
  surplus: readonly SurplusUnits[]
  /** Rows that are needed for something else by now. */
  reworded: readonly RewordedRow[]
  /** Rows that rules take off the list. */
  removedIds: ReadonlySet<string>
}

/** The project with the chosen rows on its lists, and without what leaves them. */
export function applyProposal(
  project: Project,
  { rows, surplus, reworded, removedIds }: ProposalChoice,
  options: AddOptions,
): Project {
  if (!rows.length && !removedIds.size && !surplus.length && !reworded.length) return project
  const without = (categories: Category[]) =>
    categories.map((category) =>
      category.items.some(({ id }) => removedIds.has(id))
        ? { ...category, items: category.items.filter(({ id }) => !removedIds.has(id)) }
        : category,
    )
  const notesOf = new Map(reworded.map(({ id, notes }) => [id, notes]))
  let { categories, temporaryGear } = changeRows(project, new Set(notesOf.keys()), (item) =>
    withReasons(item, notesOf.get(item.id) ?? [], options),
  )
  if (removedIds.size) [categories, temporaryGear] = [without(categories), without(temporaryGear)]
  for (const units of [...surplus, ...rows.flatMap(({ replaces }) => replaces)]) {
    categories = takeOff(categories, units, options)
    temporaryGear = takeOff(temporaryGear, units, options)
  }
  for (const row of rows) {
    const earlier = earlierRows({ ...project, categories, temporaryGear }, row).find(
      (item) => isOpenRow(item) && !camerasOf(item).length === !row.slots.length,
    )
    if (earlier) {
      const raise = (list: Category[]) => replaceItem(list, earlier, raiseRow(earlier, row, options))
      ;[categories, temporaryGear] = [raise(categories), raise(temporaryGear)]
      continue
    }
    const item = toItem(row, options)
    const current = { ...project, categories, temporaryGear }
    if (row.packageCardId) temporaryGear = addRow(current, temporaryGear, row, item, options.categoryOrder)
    else categories = addRow(current, categories, row, item, options.categoryOrder)
  }
  return { ...project, categories, temporaryGear }
}
