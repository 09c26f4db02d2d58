import { getProjectAccess } from '@/core/collab/projectAccess'
import {
  addRecord,
  getRecord,
  getRecords,
  inOneStep,
  removeRecord,
  updateRecord,
  updateRecords,
} from '@/core/records'
import type { Changes } from '@/data/changes'
import { withSetPrices } from '@/data/owned-gear'
import { isLiveProject } from '@/data/projects'
import { type GearSet, type GearSetItem, gearSets } from '@/data/records/gearSets'
import { ownedGear } from '@/data/records/ownedGear'
import { projects } from '@/data/records/projects'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import type { Category, GearItem, Project } from '@/types'

const apart = { isAutomatic: true }

export const addGearSet = (fields: Omit<GearSet, 'id'>): GearSet =>
  addRecord(gearSets, { created_at: nowIso(), ...fields, id: `gs_${generateId()}` }, apart)

export const updateGearSet = (id: string, fields: Partial<GearSet>): Changes =>
  inOneStep(() => void updateRecord(gearSets, id, fields, apart), apart)

export const deleteGearSets = (ids: readonly string[]): Changes =>
  inOneStep(() => {
    for (const id of ids) removeRecord(gearSets, id, apart)
  }, apart)

/** Makes members of a set, with one unit of each item. */
export const membersOf = (itemIds: readonly string[]): GearSetItem[] =>
  itemIds.map((id) => ({ id, owned_gear_id: id, quantity: 1 }))

/** Adds items to a set. Those that it holds already stay as they are. */
export const addToGearSet = (id: string, itemIds: readonly string[]): Changes =>
  inOneStep(() => {
    const items = getRecord(gearSets, id)?.items ?? []
    const known = new Set(items.map(({ owned_gear_id }) => owned_gear_id))
    const added = membersOf(itemIds.filter((itemId) => !known.has(itemId)))
    if (added.length) updateRecord(gearSets, id, { items: [...items, ...added] }, apart)
  }, apart)

/** What rows of gear lists keep of their set. */
function rowFieldsOf(set: GearSet): Partial<GearItem> {
  const priced = withSetPrices(set, getRecords(ownedGear))
  return {
    _gearSetName: set.name,
    _gearSetPricePerDay: priced._computedPricePerDay,
    _gearSetPricePerWeek: priced._computedPricePerWeek,
    _gearSetPricePerMonth: priced._computedPricePerMonth,
  }
}

/** Rows of gear sets with the name and the prices that their sets have today. */
export const withSetsOfToday = (categories: readonly Category[]): Category[] =>
  categories.map((category) => ({
    ...category,
    items: category.items.map((item): GearItem => {
      const set = item._gearSetId && getRecord(gearSets, item._gearSetId)
      return set ? { ...item, ...rowFieldsOf(set) } : item
    }),
  }))

/** Name and prices of a set in one text: another one means that projects may want to hear of it. */
export const gearSetFacts = (id: string): string => {
  const set = getRecord(gearSets, id)
  return set ? JSON.stringify(rowFieldsOf(set)) : ''
}

const isOf =
  (setId: string) =>
  ({ _gearSetId }: GearItem) =>
    _gearSetId === setId

/** Projects that run, that have rows of the set, and that the user may change. */
const needsSet = (id: string) => (project: Project) =>
  isLiveProject(project) &&
  [...project.categories, ...project.temporaryGear].some(({ items }) => items.some(isOf(id))) &&
  getProjectAccess(project.id).canEdit

export const countProjectsWithSet = (id: string): number => getRecords(projects).filter(needsSet(id)).length

/** Brings name and prices of a set into its rows, in all projects that run and that the user may change. */
export const pushGearSet = (id: string): Changes =>
  inOneStep(() => {
    const set = getRecord(gearSets, id)
    if (!set) return
    const fields = rowFieldsOf(set)
    const renew = (categories: Category[]): Category[] =>
      categories.map((category) =>
        category.items.some(isOf(id))
          ? {
              ...category,
              items: category.items.map((item): GearItem => (isOf(id)(item) ? { ...item, ...fields } : item)),
            }
          : category,
      )
    updateRecords(
      projects,
      (all) =>
        all.map(
          (project): Project =>
            needsSet(id)(project)
              ? {
                  ...project,
                  categories: renew(project.categories),
                  temporaryGear: renew(project.temporaryGear),
                }
              : project,
        ),
      apart,
    )
  }, apart)
