import { issueText } from '@/data/devices'
import { printableText } from '@/data/pdf'
import {
  buildProviderLegend,
  categoryDisplayName,
  computeDiff,
  detailsOf,
  isOwnGear,
  type LookUpText,
  listMisfits,
  listSections,
  type ProjectDiff,
  type ProviderNameContext,
  providerAssignmentKey,
  sectionName,
  sectionOf,
} from '@/data/projects'
import type { Translate } from '@/i18n'
import { freeName } from '@/shared/utils/freeName'
import { toSafeFileName } from '@/shared/utils/io/fileName'
import type { Category, DeviceCatalog, GearItem, Project, ProviderAssignment } from '@/types'

/** Stands for the units that nobody supplies yet. */
export const noProvider = 'none'

export interface Supplier {
  key: string
  name: string
  /** Colour of the provider's dot; none for `noProvider`. */
  color?: string
  /** Rows with at least one unit of this supplier. */
  count: number
}

interface Share {
  key: string
  quantity: number
  assignment?: ProviderAssignment
}

/** The supplier's key without its owner's stamp, which own gear gets some time after it was assigned. */
const withoutStamp = (key: string, uid: string | null | undefined) =>
  key === 'owned' || (uid && key === `owned_user@${uid}`) ? 'owned_user' : key

/** A single house brings all units, but somebody who needs three may own two. */
function unitsOf({ type, quantity }: ProviderAssignment, item: GearItem, isAlone: boolean): number {
  if (!isAlone) return Number(quantity) || 1
  return isOwnGear(type) ? Math.min(Number(quantity) || item.quantity, item.quantity) : item.quantity
}

/** Who supplies how many units of a row. */
function sharesOf(item: GearItem, uid: string | null | undefined): Share[] {
  const assignments = (item.providerAssignments ?? []).filter(Boolean)
  const shares: Share[] = assignments.map((assignment) => ({
    key: withoutStamp(providerAssignmentKey(assignment) ?? '', uid),
    quantity: unitsOf(assignment, item, assignments.length === 1),
    assignment,
  }))
  const open = item.quantity - shares.reduce((sum, { quantity }) => sum + quantity, 0)
  return open > 0 || !shares.length ? [...shares, { key: noProvider, quantity: open }] : shares
}

const allCategories = ({ categories, temporaryGear }: Project) => [...categories, ...temporaryGear]

/**
 * Everybody who supplies gear of either half of the list, with the number of their rows. In a part of it they keep the
 * colors and the order that they have in the whole.
 */
export function listSuppliers(
  project: Project,
  names: Omit<ProviderNameContext, 'project'>,
  whole = project,
): Supplier[] {
  const uid = names.currentUserUid
  const counts = new Map<string, number>()
  for (const { items } of allCategories(project)) {
    for (const item of items) {
      for (const key of new Set(sharesOf(item, uid).map((share) => share.key)))
        counts.set(key, (counts.get(key) ?? 0) + 1)
    }
  }

  const suppliers = new Map<string, Supplier>()
  const legend = buildProviderLegend({ project: { ...whole, categories: allCategories(whole) }, ...names })
  for (const { key, name, color } of legend) {
    const plain = withoutStamp(key, uid)
    const count = counts.get(plain)
    if (count && !suppliers.has(plain)) suppliers.set(plain, { key: plain, name, color, count })
  }
  const open = counts.get(noProvider)
  if (open) {
    suppliers.set(noProvider, {
      key: noProvider,
      name: names.t('workspace.export.noProvider', 'No provider'),
      count: open,
    })
  }
  return [...suppliers.values()]
}

/** What a part of the list is called: "Lighting", "Lighting, Grip", "Lighting +2". Cards for other days are named alike. */
function nameOfSome(all: readonly string[]): string {
  const names = [...new Set(all)]
  return names.length > 2 ? `${names[0]} +${names.length - 1}` : names.join(', ')
}

/** What a list with the gear of these alone is called. */
export const nameOfPart = (suppliers: readonly Supplier[]): string =>
  nameOfSome(suppliers.map(({ name }) => name))

/** Two houses may have one name, and many file systems take "Halde" and "halde" for one file. */
export function distinctFileNames(wanted: readonly string[]): string[] {
  const taken = new Set<string>()
  return wanted.map((text) => {
    const name = toSafeFileName(text)
    const free = freeName(name.toLowerCase(), taken)
    taken.add(free)
    return name + free.slice(name.length)
  })
}

export type GearLists = { categories?: Category[]; temporaryGear?: Category[] }

/**
 * The list without what these suppliers bring: rows keep the units of the others, and categories that lose
 * their last row go. A rental house gets a list of what it has to prepare, and no more.
 */
export function withoutSuppliers<T extends GearLists>(
  lists: T,
  hidden: ReadonlySet<string>,
  uid: string | null | undefined,
): T {
  if (!hidden.size) return lists
  const keepItem = (item: GearItem): GearItem[] => {
    const shares = sharesOf(item, uid)
    const kept = shares.filter(({ key }) => !hidden.has(key))
    if (kept.length === shares.length) return [item]
    if (!kept.length) return []
    return [
      {
        ...item,
        quantity: kept.reduce((sum, { quantity }) => sum + quantity, 0),
        providerAssignments: kept.flatMap(({ assignment }) => assignment ?? []),
      },
    ]
  }
  const keep = (categories: Category[] | undefined) =>
    categories?.flatMap((category) => {
      const items = category.items.flatMap(keepItem)
      return items.length ? [{ ...category, items }] : []
    })
  return { ...lists, categories: keep(lists.categories), temporaryGear: keep(lists.temporaryGear) }
}

/** The categories of a list, by their departments, that somebody leaves out. */
export type HiddenCategories = ReadonlySet<string>

/**
 * The project without these categories, also in the version that it is compared with: what was deleted since then shows as
 * long as its department does.
 */
export function withoutCategories(project: Project, hidden: HiddenCategories): Project {
  if (!hidden.size) return project
  const kept = ({ id }: Category) => !hidden.has(id)
  const { categories, temporaryGear, baseline } = project
  const shown = { categories: categories.filter(kept), temporaryGear: temporaryGear.filter(kept) }
  const present = new Set([...categories, ...temporaryGear].map(({ id }) => id))
  const sections = new Set(listSections(shown).map(({ section }) => section))
  const keptBefore = (category: Category) =>
    present.has(category.id) ? kept(category) : sections.has(sectionOf(category))
  const snapshot = baseline?.snapshot && {
    ...baseline.snapshot,
    categories: baseline.snapshot.categories?.filter(keptBefore),
    temporaryGear: baseline.snapshot.temporaryGear?.filter(keptBefore),
  }
  return { ...project, ...shown, ...(snapshot && { baseline: { ...baseline, snapshot } }) }
}

/** What a list with these categories alone is called; "" for the whole one. */
export function nameOfCategories(project: Project, hidden: HiddenCategories, t: LookUpText): string {
  if (!hidden.size) return ''
  const sections = listSections(project)
  return nameOfSome(
    sections.flatMap(({ section, categories }) => {
      const shown = categories.filter(({ id }) => !hidden.has(id))
      return shown.length === categories.length && sections.length > 1
        ? sectionName(t, section)
        : shown.map(({ name }) => categoryDisplayName(t, name))
    }),
  )
}

export interface SupplierPart {
  supplier: Supplier
  lists: Required<GearLists>
  /** What changed in this part alone. */
  diff?: ProjectDiff | undefined
}

interface DivideOptions {
  /** Whose parts are wanted, out of `suppliers`. */
  hidden: ReadonlySet<string>
  uid: string | null | undefined
  t: LookUpText
  hasChanges: boolean
  /** Each rental house reads its own prices. */
  withPrices: boolean
}

/** The list in parts, one for each supplier. What two share stands in both, with the units of each. */
export function divideBySupplier(
  { baseline, categories, temporaryGear }: Project,
  suppliers: readonly Supplier[],
  { hidden, uid, t, hasChanges, withPrices }: DivideOptions,
): SupplierPart[] {
  return suppliers.flatMap((supplier): SupplierPart[] => {
    if (hidden.has(supplier.key)) return []
    const others = new Set(suppliers.flatMap(({ key }) => (key === supplier.key ? [] : [key])))
    const partOf = (lists: GearLists) => withDisplayNames(withoutSuppliers(lists, others, uid), t)
    const part = partOf({ categories, temporaryGear })
    const isHouse = supplier.key.startsWith('rental_')
    const diff =
      baseline?.snapshot && hasChanges
        ? computeDiff(partOf(baseline.snapshot), part, { withPrices: withPrices && isHouse })
        : undefined
    return [
      {
        supplier,
        lists: { categories: part.categories ?? [], temporaryGear: part.temporaryGear ?? [] },
        diff,
      },
    ]
  })
}

/** Standard categories and the reasons of rules are stored in one language; paper words them as the screen does. */
export function withDisplayNames<T extends GearLists>(lists: T, t: LookUpText): T {
  const name = (categories: Category[] | undefined) =>
    categories?.map((category) => ({
      ...category,
      name: categoryDisplayName(t, category.name),
      items: category.items.map((item) => {
        const details = detailsOf(t, item)
        return details === (item.details ?? '') ? item : { ...item, details }
      }),
    }))
  return { ...lists, categories: name(lists.categories), temporaryGear: name(lists.temporaryGear) }
}

/** Batteries that do not fit their camera, by their rows: whoever prepares the gear has to know it. */
export const batteryWarnings = (
  project: Project,
  catalog: DeviceCatalog | null,
  t: Translate,
): Record<string, string> =>
  Object.fromEntries(
    listMisfits(project, catalog).flatMap((issue) =>
      issue.type === 'battery-mount' ? [[issue.sourceItem.id, issueText(t, issue)]] : [],
    ),
  )

/** Names in scripts for which the PDF has no font, such as Chinese. */
export const unprintableNames = ({ categories = [], temporaryGear = [] }: GearLists): string[] =>
  [...categories, ...temporaryGear].flatMap(({ items }) =>
    items.flatMap(({ name }) => (name?.trim() && !printableText(name) ? [name.trim()] : [])),
  )

export const countRows = ({ categories = [], temporaryGear = [] }: GearLists): number =>
  [...categories, ...temporaryGear].reduce((sum, { items }) => sum + items.length, 0)
