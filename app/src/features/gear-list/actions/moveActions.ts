/*
 * Builds the actions that move rows and categories within one gear list, each under a named undo
 * step. Moves to another department or list share one helper, which also tidies the selection and
 * shows a toast with an undo. Moves to a given place and single steps only write the change.
 */
import {
  moveCategories,
  moveRows,
  moveRowsToDepartment,
  moveRowsToList,
  sectionName,
  stepCategories,
  stepRow,
} from '@/data/projects'
import { undoLast } from '@/shared/hooks/projects/undoLast'
import { showToast } from '@/shared/services/showToast'
import type { Department } from '@/types'
import type { ActionContext } from './actionContext'

export function moveActions({ holder, view, t, tPlural, setStatus, change }: ActionContext) {
  const moveLabel = t('gearList.undo.move', 'Move items')
  const moveCategoryLabel = t('gearList.undo.moveCategory', 'Move category')

  /** Moves rows out of what is on screen: they leave the selection, and a toast says where they are. */
  const moveAway = (ids: readonly string[], place: string, move: Parameters<ActionContext['change']>[1]) => {
    const before = holder.find()
    // When the move leaves the project as it was, the selection stays and no toast appears.
    if (change(moveLabel, move) === before) return
    const { selected } = view.getState()
    // The store gets a new set instead of an altered one: with a, b and c selected and b moved, it
    // holds a and c.
    view.setState({ selected: new Set([...selected].filter((id) => !ids.includes(id))) })
    showToast({
      type: 'success',
      message: tPlural(
        'gearList.moved',
        ids.length,
        { one: '{count} item moved to {place}', other: '{count} items moved to {place}' },
        { place },
      ),
      action: undoLast(t),
    })
  }

  return {
    moveTo: (ids: readonly string[], categoryId: string, beforeId?: string | null) =>
      change(moveLabel, (project) => moveRows(project, new Set(ids), { categoryId, beforeId })),

    moveItemsToDepartment(itemIds: readonly string[], department: Department) {
      // Without rows or a department it ends before an undo step or toast can arise.
      if (!itemIds.length || !department) return
      // Filled in from inside the update function, so it can be read only after moveAway has
      // returned. It stays 0 if nothing moved, and the status line is then left alone.
      let count = 0
      moveAway(itemIds, sectionName(t, department), (project) => {
        const moved = moveRowsToDepartment(project, itemIds, department)
        count = moved.movedCount
        return moved.project
      })
      if (count) {
        setStatus(
          tPlural(
            'status.itemsMovedToDepartment',
            count,
            { one: '{count} item moved to {department}.', other: '{count} items moved to {department}.' },
            { department },
          ),
        )
      }
    },

    moveToList: (ids: readonly string[], to: 'categories' | 'temporaryGear') =>
      moveAway(
        ids,
        to === 'categories'
          ? t('gearList.moveToPermanent', 'Permanent gear')
          : t('gearList.moveToTemporary', 'Temporary gear'),
        (project) => moveRowsToList(project, new Set(ids), to),
      ),

    step: (itemId: string, direction: 1 | -1, categoryIds: readonly string[]) =>
      change(moveLabel, (project) => stepRow(project, itemId, direction, categoryIds)),

    moveCategories: (ids: readonly string[], beforeId: string | null) =>
      change(moveCategoryLabel, (project) => moveCategories(project, ids, beforeId)),

    /** Moves a category or card past its neighbour on screen. */
    stepCategories: (ids: readonly string[], direction: 1 | -1) =>
      change(moveCategoryLabel, (project) => stepCategories(project, ids, direction)),
  }
}
