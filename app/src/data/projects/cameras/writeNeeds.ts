import { stableId } from '@/shared/utils/stableId'
import type { Category, GearItem, Project } from '@/types'
import { categorySeed } from '../gear-list/categoryIdFor'
import { insertByCategoryOrder } from '../gear-list/categoryOrder'
import { findOrCreateCategory, type PackageCard } from '../gear-list/findOrCreateCategory'
import { asOwnRow } from '../gear-list/generatedRows'
import type { GearSyncInput, Needs } from './collectNeeds'
import type { LeftRows } from './leftRows'
import { newRow, packageSource, sameList, updateRow } from './packageRow'
import { homeOf, keyOf, rowKey } from './rowKeys'
import { typedRowsOf, withoutTyped } from './typedGear'

/** The categories of one side, with the rows that the needs ask for; rows that a person made are never touched. */
export function writeNeeds(
  { project, isTemporary = false, left }: Pick<GearSyncInput, 'project' | 'isTemporary' | 'left'>,
  needs: Needs,
  cards: ReadonlyMap<string, PackageCard>,
): Category[] {
  const categories = project[isTemporary ? 'temporaryGear' : 'categories']
  const typedRows = typedRowsOf(categories)
  const updated = updateRows(categories, needs, typedRows)
  const withNewRows = addRows({ ...updated, project, needs, isTemporary, typedRows, left })
  return isTemporary ? updateCards(withNewRows, cards) : withNewRows
}

/** Gives ids that are the same on every device, and never one that the project has already. */
function idMaker({ categories, temporaryGear }: Project): (seed: string) => string {
  let taken: Set<string> | undefined
  return (seed) => {
    taken ??= new Set(
      [...categories, ...temporaryGear].flatMap(({ id, items }) => [id, ...items.map((item) => item.id)]),
    )
    let id = stableId(seed)
    for (let attempt = 1; taken.has(id); attempt++) id = stableId(`${seed} ${attempt}`)
    taken.add(id)
    return id
  }
}

/** Keeps, changes or removes the generated rows that are there; answers where the rows of a category stand. */
function updateRows(categories: Category[], needs: Needs, typedRows: ReturnType<typeof typedRowsOf>) {
  const present = new Set<string>()
  const homes = new Map<string, string>()
  const next = categories.flatMap((category) => {
    if (!category.items.some((item) => item.source === packageSource)) return [category]
    const items = category.items.flatMap((item) => {
      if (item.source !== packageSource) return [item]
      const row = rowKey(item, category)
      const key = keyOf(row)
      const need = needs.get(key)
      if (!need) return []
      // A second row of the same name is a copy that a person made.
      if (present.has(key)) return [asOwnRow(item)]
      present.add(key)
      const home = homeOf(row)
      if (!homes.has(home)) homes.set(home, category.id)
      const rest = withoutTyped(need, typedRows, item.generatedAs ?? { name: item.name })
      return rest ? [updateRow(item, rest)] : []
    })
    if (sameList(items, category.items)) return [category]
    return items.length || category.notes ? [{ ...category, items }] : []
  })
  return { categories: next, present, homes }
}

interface NewRowsInput extends ReturnType<typeof updateRows> {
  project: Project
  needs: Needs
  isTemporary: boolean
  typedRows: ReturnType<typeof typedRowsOf>
  left?: LeftRows
}

/** Adds rows for the needs that have none yet: before the gear of later cameras, else at the end of their categories. */
function addRows(input: NewRowsInput): Category[] {
  const { categories, present, homes, project, needs, isTemporary, typedRows, left } = input
  const makeId = idMaker(project)
  let list = categories
  const order = new Map([...needs.keys()].map((key, index) => [key, index]))
  for (const [key, wanted] of needs) {
    if (present.has(key) || wanted.onlyIfPresent) continue
    const need = withoutTyped(wanted, typedRows)
    if (!need) continue
    const { card, category } = need
    const home = homeOf({ category, packageCardId: card?.packageCardId })
    const isNamed = list.some(
      ({ name, packageCardId }) => name === category && (!card || packageCardId === card.packageCardId),
    )
    // Where the user renamed the category, its rows show where the new one belongs.
    let index = isNamed ? -1 : list.findIndex(({ id }) => id === homes.get(home))
    if (index < 0) {
      const id = makeId(categorySeed(project.id, { name: category, packageCardId: card?.packageCardId }))
      const found = findOrCreateCategory(list, category, id, isTemporary, card)
      const created = found.categories === list ? undefined : found.categories[found.index]
      list = created ? insertByCategoryOrder(list, [created]) : list
      index = created ? list.indexOf(created) : found.index
    }
    const target = list[index] as Category
    const old = left?.get(key)
    const row = old ? updateRow(old, need) : newRow(makeId(`${project.id} ${isTemporary} ${key}`), need)
    const isLater = (item: GearItem) =>
      item.source === packageSource &&
      (order.get(keyOf(rowKey(item, target))) ?? -1) > (order.get(key) ?? Number.POSITIVE_INFINITY)
    const next = target.items.findIndex(isLater)
    const place = next < 0 ? target.items.length : next
    list = list.with(index, { ...target, items: target.items.toSpliced(place, 0, row) })
  }
  return list
}

/** Gives the cards their packages' labels and dates; a card whose package is gone belongs to the user. */
function updateCards(categories: Category[], cards: ReadonlyMap<string, PackageCard>): Category[] {
  const next = categories.map((category) => {
    if (!category.packageCardId) return category
    const card = cards.get(category.packageCardId)
    if (!card) {
      const { packageCardId, packageCardLabel, ...own } = category
      return own
    }
    const isSame = Object.entries(card).every(([field, value]) => category[field as keyof Category] === value)
    return isSame ? category : { ...category, ...card }
  })
  return sameList(next, categories) ? categories : next
}
