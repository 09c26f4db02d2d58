/*
 * Builds the actions that add, copy, change and delete whole categories and dated cards of one
 * gear list. Each edit is handed to change as a function from the old project to the new one,
 * under the name of its undo step. Deleting also holds on to the project from before, from which
 * the toast can restore.
 */
import { restoreLastStep } from '@/core/records'
import {
  type BookingPeriod,
  categoryIdFor,
  changeCategory,
  duplicateTempGearCategory,
  type GearSection,
  noteOffList,
  restoreCategories,
} from '@/data/projects'
import { showToast } from '@/shared/services/showToast'
import { generateId } from '@/shared/utils/generateId'
import type { Category } from '@/types'
import type { ActionContext } from './actionContext'

export function categoryActions({ holder, t, change }: ActionContext) {
  const addLabel = t('gearList.undo.addCategory', 'Add category')
  return {
    addCategory(name: string, section: GearSection): string {
      // A special setup is stored under the camera department, and the id is derived from that
      // stored value.
      const department = section === 'special-setup' ? 'camera' : section
      const id = categoryIdFor(holder.find(), { name, department })
      const category: Category = { id, name, notes: '', department, items: [] }
      change(addLabel, (project) => ({ ...project, categories: [...project.categories, category] }))
      return id
    },

    addCard(name: string, period: BookingPeriod) {
      const card: Category = { id: generateId(), name, notes: '', ...period, items: [] }
      change(addLabel, (project) => ({ ...project, temporaryGear: [...project.temporaryGear, card] }))
    },

    /** Copies a card behind its original; one undo takes the copy back. */
    duplicateCard: (categoryId: string, period: BookingPeriod) =>
      change(t('temporaryItems.duplicate', 'Duplicate for other dates'), (project) => {
        // An unknown id gives -1 and so no card to copy; without a copy the project is returned as
        // it was. A card at index 2 gets its copy at index 3.
        const index = project.temporaryGear.findIndex(({ id }) => id === categoryId)
        const copy = duplicateTempGearCategory(project.temporaryGear[index], period, {
          copySuffix: t('temporaryItems.copySuffix', '(Copy)'),
        })
        return copy
          ? { ...project, temporaryGear: project.temporaryGear.toSpliced(index + 1, 0, copy) }
          : project
      }),

    changeCategory: (categoryId: string, update: (category: Category) => Category, description: string) =>
      change(description, (project) => changeCategory(project, categoryId, update)),

    removeCategories(ids: readonly string[]) {
      const before = holder.find()
      if (!before) return
      const without = (categories: Category[]) => categories.filter(({ id }) => !ids.includes(id))
      // The ids may belong to categories or to dated cards, so both lists are searched, and their
      // rows are collected before anything is removed.
      const all = [...before.categories, ...before.temporaryGear].filter(({ id }) => ids.includes(id))
      const rows = all.flatMap(({ items }) => items)
      const left = change(t('gearList.undo.removeCategory', 'Delete category'), (project) => ({
        ...noteOffList(project, rows),
        categories: without(project.categories),
        temporaryGear: without(project.temporaryGear),
      }))
      // The same object means that nothing was written, so there is nothing to offer an undo for.
      if (left === before) return
      showToast({
        message: t('gearList.removed', '{name} deleted', { name: all[0]?.name }),
        action: {
          label: t('actions.undo', 'Undo'),
          onClick: restoreLastStep(() => holder.update((project) => restoreCategories(project, before, ids))),
        },
      })
    },
  }
}
