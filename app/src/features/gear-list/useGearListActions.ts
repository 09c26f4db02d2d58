/*
 * Builds the object of actions through which the gear list edits one project. Most of them wrap a
 * pure function on the project in a described update, so that each edit has a name in the undo
 * history; a few go through the shared gear list operations instead. Actions that take rows off
 * the screen also clean up the selection in the view's store and show a toast with a way back.
 * Several find out whether anything happened by comparing the project object before and after, so
 * updates without effect must hand back the same object.
 */
import { useMemo } from 'react'
import { findProject, rememberItem, updateCategory, updateProject } from '@/core/projects'
import { getAppState } from '@/core/state'
import {
  addRows,
  type BookingPeriod,
  changedFields,
  changeRows,
  colorForKey,
  duplicateRows,
  duplicateTempGearCategory,
  type GearSection,
  gearSetToGearListRows,
  makeRow,
  moveCategories,
  moveRows,
  moveRowsToList,
  removeRows,
  restoreRows,
  stepCategories,
  stepRow,
  syncSetRows,
} from '@/data/projects'
import type { GearSet } from '@/data/records/gearSets'
import { useTranslation } from '@/i18n'
import type { PickedDevice } from '@/shared/components/DevicePicker'
import { undoLast } from '@/shared/hooks/projects/undoLast'
import { useRowOwner } from '@/shared/hooks/projects/useNewRows'
import { showToast } from '@/shared/services/showToast'
import { generateId } from '@/shared/utils/generateId'
import type { Category, GearItem, Project } from '@/types'
import type { GearListStore } from './gearListView'
import { sectionName } from './gearWords'
import { useGearListOperations } from './useGearListOperations'

/** Whether a person sees the same rows of a gear set in both lists. */
function isSameSet(before: readonly GearItem[], after: readonly GearItem[], setId: string): boolean {
  const rowsOf = (items: readonly GearItem[]) => items.filter(({ _gearSetId }) => _gearSetId === setId)
  const rows = rowsOf(after)
  // Rows are compared by position, so a changed order counts as a difference just as a changed
  // field or an added row does.
  return (
    rowsOf(before).length === rows.length &&
    rowsOf(before).every((item, index) => {
      const row = rows[index]
      return item.id === row?.id && !changedFields(item, row)
    })
  )
}

export type GearListActions = ReturnType<typeof useGearListActions>

/** Everything that the gear list's rows, menus and keys do to the project. */
export function useGearListActions(projectId: string, view: GearListStore) {
  const { t, tPlural } = useTranslation()
  const operations = useGearListOperations()
  const owner = useRowOwner()
  // The memo keeps the actions the same object between renders, so components and effects that
  // depend on them do not run again without need.
  return useMemo(() => {
    const change = (actionDescription: string, update: (project: Project) => Project) =>
      updateProject(projectId, update, { actionDescription })
    const editLabel = t('gearList.undo.edit', 'Edit item')
    const moveLabel = t('gearList.undo.move', 'Move items')
    /** Moves rows out of what is on screen: they leave the selection, and a toast says where they are. */
    const moveAway = (ids: readonly string[], place: string, move: () => void) => {
      // The same object after the move means that nothing moved: then the selection stays and no
      // toast claims otherwise.
      const before = findProject(projectId)
      move()
      if (findProject(projectId) === before) return
      const { selected } = view.getState()
      // Only the moved rows leave the selection: with a, b and c selected and b moved, a and c
      // stay. A new Set is made because the store's own must not be changed in place.
      view.setState({ selected: new Set([...selected].filter((id) => !ids.includes(id))) })
      showToast({
        type: 'success',
        message: tPlural(
          'gearList.moved',
          ids.length,
          { one: '{count} item moved to {place}', other: '{count} items moved to {place}' },
          { place },
        ),
        action: undoLast(t, projectId),
      })
    }

    const add = (categoryId: string, items: readonly GearItem[]) => {
      change(
        tPlural('gearList.undo.add', items.length, { one: 'Add item', other: 'Add {count} items' }),
        (project) => addRows(project, categoryId, items),
      )
      // Read again after the change, so that rememberItem gets the category as it is now. The id
      // may belong to either list, so both are searched.
      const project = findProject(projectId)
      const category = [...(project?.categories ?? []), ...(project?.temporaryGear ?? [])].find(
        ({ id }) => id === categoryId,
      )
      for (const item of items) rememberItem(item, category)
    }

    const actions = {
      add,

      /** Adds what was chosen in the device picker. */
      addDevices: (categoryId: string, devices: readonly PickedDevice[]) =>
        add(
          categoryId,
          devices.map(({ name, quantity, device, device_library_item_id, ownedGear }) =>
            makeRow(
              { name, quantity, device, deviceId: device_library_item_id, ownedGear },
              owner,
              getAppState().ownedGear,
            ),
          ),
        ),

      setField: (categoryId: string, itemId: string, field: string, value: unknown) =>
        operations.updateGearItemField(projectId, categoryId, itemId, field, value),

      /** `historyKey` makes one undo step of what is typed into one field. */
      changeItems: (ids: readonly string[], update: (item: GearItem) => GearItem, historyKey?: string) =>
        updateProject(projectId, (project) => changeRows(project, new Set(ids), update), {
          actionDescription: editLabel,
          ...(historyKey && { historyKey: `${ids.join()}:${historyKey}` }),
        }),

      /** Offers the row's name again the next time something is added. */
      remember(itemId: string) {
        const project = findProject(projectId)
        for (const category of [...(project?.categories ?? []), ...(project?.temporaryGear ?? [])])
          for (const item of category.items) if (item.id === itemId) rememberItem(item, category)
      },

      remove(ids: readonly string[]) {
        const project = findProject(projectId)
        if (!project) return
        // The first call changes nothing in the store. It tells which rows would go, which the
        // toast and its undo need, and ends the action when there are none. The second call below
        // does the removal on the project as it stands in that update.
        const { removed } = removeRows(project, new Set(ids))
        if (!removed.length) return
        change(
          t('gearList.undo.remove', 'Delete items'),
          (current) => removeRows(current, new Set(ids)).project,
        )
        const { selected } = view.getState()
        view.setState({ armedId: null, selected: new Set([...selected].filter((id) => !ids.includes(id))) })
        showToast({
          message:
            removed.length === 1
              ? t('gearList.removed', '{name} deleted', { name: removed[0]?.item.name })
              : t('gearList.removedMany', '{count} items deleted', { count: removed.length }),
          action: {
            label: t('actions.undo', 'Undo'),
            // Puts the removed rows back as a new edit instead of stepping back in the history, so
            // edits made while the toast was showing are kept.
            onClick: () =>
              change(t('gearList.undo.restore', 'Restore items'), (current) => restoreRows(current, removed)),
          },
        })
      },

      duplicate(ids: readonly string[]): readonly string[] {
        // Filled from inside the update and returned after it, which works only because the update
        // runs before `change` returns. If the update does not run, the caller gets an empty list.
        let copies: string[] = []
        change(t('gearList.undo.duplicate', 'Duplicate items'), (project) => {
          const result = duplicateRows(project, new Set(ids))
          copies = result.copies
          return result.project
        })
        return copies
      },

      // Drag and drop ends here, with beforeId null when no row follows the place of the drop.
      moveTo: (ids: readonly string[], categoryId: string, beforeId?: string | null) =>
        change(moveLabel, (project) => moveRows(project, new Set(ids), { categoryId, beforeId })),

      // The department's type is taken from the operation itself, so the two cannot drift apart.
      moveToDepartment: (
        ids: readonly string[],
        department: Parameters<typeof operations.moveItemsToDepartment>[2],
      ) =>
        moveAway(ids, sectionName(t, department), () =>
          operations.moveItemsToDepartment(projectId, ids, department),
        ),

      // Moves rows between the project's two lists, the gear of the whole shoot and the temporary
      // gear; the toast names the one they went to.
      moveToList: (ids: readonly string[], to: 'categories' | 'temporaryGear') =>
        moveAway(
          ids,
          to === 'categories'
            ? t('gearList.moveToPermanent', 'Gear of the whole shoot')
            : t('gearList.moveToTemporary', 'Temporary gear'),
          () => change(moveLabel, (project) => moveRowsToList(project, new Set(ids), to)),
        ),

      step: (itemId: string, direction: 1 | -1, categoryIds: readonly string[]) =>
        change(moveLabel, (project) => stepRow(project, itemId, direction, categoryIds)),

      moveCategories: (ids: readonly string[], beforeId: string | null) =>
        change(t('gearList.undo.moveCategory', 'Move category'), (project) =>
          moveCategories(project, ids, beforeId),
        ),

      /** Moves a category or card past its neighbour on screen. */
      stepCategories: (ids: readonly string[], direction: 1 | -1) =>
        change(t('gearList.undo.moveCategory', 'Move category'), (project) =>
          stepCategories(project, ids, direction),
        ),

      /** The copy stands behind its original, and one undo takes it back. */
      duplicateCard: (categoryId: string, period: BookingPeriod) =>
        change(t('temporaryItems.duplicate', 'Duplicate for other dates'), (project) => {
          // A card that is no longer there gives -1, and reading that index gives undefined.
          // Without a copy the project goes back unchanged.
          const index = project.temporaryGear.findIndex(({ id }) => id === categoryId)
          const copy = duplicateTempGearCategory(project.temporaryGear[index], period, {
            copySuffix: t('temporaryItems.copySuffix', '(Copy)'),
          })
          // The copy of a card at index 2 goes in at 3, and later cards move down by one.
          // toSpliced makes a new array and leaves the project's own untouched.
          return copy
            ? { ...project, temporaryGear: project.temporaryGear.toSpliced(index + 1, 0, copy) }
            : project
        }),

      addCard(name: string, period: BookingPeriod) {
        // The card is made outside the update, so its id is fixed before the project changes.
        const card: Category = { id: generateId(), name, notes: '', ...period, items: [] }
        change(t('gearList.undo.addCategory', 'Add category'), (project) => ({
          ...project,
          temporaryGear: [...project.temporaryGear, card],
        }))
      },

      addCategory(name: string, section: GearSection): string {
        // Made up front because the caller gets it back and can address the new category at once.
        const id = generateId()
        // The special setup is no department of its own: its categories are stored under 'camera',
        // those of other sections under the section's name.
        const category: Category = {
          id,
          name,
          notes: '',
          department: section === 'special-setup' ? 'camera' : section,
          items: [],
        }
        change(t('gearList.undo.addCategory', 'Add category'), (project) => ({
          ...project,
          categories: [...project.categories, category],
        }))
        return id
      },

      changeCategory: (categoryId: string, update: (category: Category) => Category, description: string) =>
        updateCategory(projectId, categoryId, update, { actionDescription: description }),

      removeCategories(ids: readonly string[]) {
        // Holds the lists as they were before the deletion. The undo takes the deleted categories
        // and their places from here.
        const before = findProject(projectId)
        if (!before) return
        // Applied to both lists, as an id may stand in either; where it does not occur, the filter
        // leaves the content as it was.
        const without = (categories: Category[]) => categories.filter(({ id }) => !ids.includes(id))
        const description = t('gearList.undo.removeCategory', 'Delete category')
        change(description, (project) => ({
          ...project,
          categories: without(project.categories),
          temporaryGear: without(project.temporaryGear),
        }))
        const names = [...before.categories, ...before.temporaryGear].filter(({ id }) => ids.includes(id))
        // Starts from the list as it is now and puts each deleted category back at its old index,
        // in the old order. With A, B, C, D before and A, D now, B goes in at 1 and then C at 2. A
        // category that has already come back, for example through the normal undo, is skipped, so
        // it cannot appear twice.
        const restore = (now: Category[], then: Category[]) =>
          then.reduce(
            (list, category, index) =>
              ids.includes(category.id) && !list.some(({ id }) => id === category.id)
                ? list.toSpliced(index, 0, category)
                : list,
            now,
          )
        showToast({
          message: t('gearList.removed', '{name} deleted', { name: names[0]?.name }),
          action: {
            label: t('actions.undo', 'Undo'),
            // Runs on the project at the time of the click, so changes to the other categories
            // since the deletion survive.
            onClick: () =>
              change(t('gearList.undo.restoreCategory', 'Restore category'), (project) => ({
                ...project,
                categories: restore(project.categories, before.categories),
                temporaryGear: restore(project.temporaryGear, before.temporaryGear),
              })),
          },
        })
      },

      // A project without the list starts with an empty one. useCompatibilityCheck hands these ids
      // to its check, and a new array here makes that check run again.
      dismissWarning: (issueId: string) =>
        change(t('gearList.undo.dismissWarning', 'Hide warning'), (project) => ({
          ...project,
          compatibilityDismissedIds: [
            ...((project.compatibilityDismissedIds as string[] | undefined) ?? []),
            issueId,
          ],
        })),

      syncSet: (categoryId: string, gearSet: GearSet) => {
        // Rows are built from the gear set and the owned gear of this moment. When none result,
        // the action stops before the update, so the rows in the list are not emptied.
        const rows = gearSetToGearListRows(gearSet, getAppState().ownedGear, {
          makeId: generateId,
          colorFor: colorForKey,
          ownedSourceLabel: t('provider.owned', 'Owned'),
        })
        const { name } = gearSet
        if (!rows.length) {
          showToast({
            type: 'warning',
            message: t('gearList.set.gone', 'Nothing of {name} is on your shelf anymore. Its rows stay.', {
              name,
            }),
          })
          return
        }
        const before = findProject(projectId)
        updateCategory(
          projectId,
          categoryId,
          (category) => {
            const items = syncSetRows(category.items, gearSet.id, rows)
            // Handing back the same category tells the update that nothing changed. Without this
            // test, a new array with equal rows would count as an edit and the toast would report
            // an update.
            return isSameSet(category.items, items, gearSet.id) ? category : { ...category, items }
          },
          { actionDescription: t('gearList.set.sync', 'Update from your gear set') },
        )
        // This comparison depends on the unchanged category above: the same project object means
        // that the set was already up to date, so no undo is offered.
        if (findProject(projectId) === before)
          showToast({ message: t('gearList.set.unchanged', '{name} is up to date', { name }) })
        else
          showToast({
            type: 'success',
            message: t('gearList.set.updated', '{name} updated', { name }),
            action: undoLast(t, projectId),
          })
      },

      ungroupSet: (categoryId: string, setId: string) =>
        operations.ungroupGearSet(projectId, { categoryId, setId }),
    }
    return actions
  }, [projectId, view, operations, owner, t, tPlural])
}
