/*
 * Turns a press on a grip into a drag and the drop into a move of rows or categories. The returned
 * handler belongs on the list element, which dragWithLine gets as its list. While dragging, the
 * element under the pointer is traced through its data attributes to a line or group, which gives
 * the target and the height of the drop line. On release the actions get the ids and the row or
 * category to stand before, null where none follows.
 */
import type { PointerEvent as ReactPointerEvent } from 'react'
import type { GearLine } from '@/data/projects'
import { type DropLine, dragWithLine } from '@/shared/hooks/ui/dragWithLine'
import type { GearGroup } from './gearGroups'
import { useGearList } from './gearListView'

/** Where dragged rows or categories would go now, and where the line shows it. */
interface Drop extends DropLine {
  categoryId: string
  beforeId: string | null
}

const rowOf = (element: Element | null) => element?.closest<HTMLElement>('[data-row-id]')

/** The first row on a line; null where none stands. */
const firstIdOf = (line: GearLine | undefined): string | null => {
  if (line?.kind === 'set') return line.itemIds[0] ?? null
  return line?.kind === 'item' ? line.id : null
}

/** Drags rows by their handles, and whole categories while only they are shown. */
export function useDragAndDrop(groups: readonly GearGroup[]) {
  const { view, actions } = useGearList()

  const dropOfRows = (x: number, y: number, ids: readonly string[]): Drop | null => {
    const under = document.elementFromPoint(x, y)
    const lines = groups.flatMap(({ rows }) => rows)
    // Rows of a gear set change places among themselves only.
    const set = lines.find((line) => line.kind === 'set' && ids.every((id) => line.itemIds.includes(id)))
    // A drop on a category's head puts the rows at its top: before the first line that has a row
    // and whose id is not being dragged.
    const head = under?.closest('.head')?.querySelector<HTMLElement>('[data-category-id]')
    if (head?.dataset.categoryId && !set) {
      const group = groups.find(({ categoryIds }) => categoryIds.includes(head.dataset.categoryId ?? ''))
      return {
        categoryId: head.dataset.categoryId,
        beforeId: firstIdOf(group?.rows.find((line) => !ids.includes(line.id) && firstIdOf(line))),
        y: head.closest('.head')?.getBoundingClientRect().bottom ?? y,
      }
    }
    // An empty category is just its row for adding.
    const adding = under?.closest('.gear-add')
    const group = adding?.closest('.group')?.querySelector<HTMLElement>('[data-category-id]')
    if (adding && group?.dataset.categoryId && !set)
      return { categoryId: group.dataset.categoryId, beforeId: null, y: adding.getBoundingClientRect().top }
    const row = rowOf(under)
    const rowId = row?.dataset.rowId ?? ''
    // A row inside a gear set has no line of its own, so it is found through the itemIds of its
    // set.
    const line = lines.find(
      ({ id, ...rest }) => id === rowId || ('itemIds' in rest && rest.itemIds.includes(rowId)),
    )
    if (!row || !line || line.kind === 'removed' || (set && line !== set)) return null
    const box = row.getBoundingClientRect()
    // The middle of the row decides: with top 100 and height 40, y 119 is above and y 120 below.
    // Nothing can go above a heading.
    const isAbove = y < box.top + box.height / 2 && line.kind !== 'heading'
    const next = lines[lines.indexOf(line) + 1]
    // The next line may already belong to another category; then the rows go to the end of this
    // one.
    const follower = next?.categoryId === line.categoryId ? firstIdOf(next) : null
    const before = isAbove ? firstIdOf(line) : follower
    const siblings = set?.kind === 'set' ? set.itemIds : []
    // Over b in a set of a, b and c, the upper half gives b and the lower half c. Below c, or when
    // no set is dragged, the index finds nothing and `before` decides.
    const sibling = siblings[siblings.indexOf(rowId) + (isAbove ? 0 : 1)]
    return {
      categoryId: line.categoryId,
      beforeId: sibling ?? before,
      y: isAbove ? box.top : box.bottom,
    }
  }

  const dropOfGroup = (x: number, y: number): Drop | null => {
    const head = document.elementFromPoint(x, y)?.closest('.head')
    const categoryId = head?.querySelector<HTMLElement>('[data-category-id]')?.dataset.categoryId
    const place = groups.findIndex(({ categoryIds }) => categoryIds.includes(categoryId ?? ''))
    if (!head || !categoryId || place < 0) return null
    const box = head.getBoundingClientRect()
    const isAbove = y < box.top + box.height / 2
    // Below the last group the index runs past the end, so beforeId becomes null.
    const target = groups[isAbove ? place : place + 1]
    return { categoryId, beforeId: target?.categoryIds[0] ?? null, y: isAbove ? box.top : box.bottom }
  }

  const handlePointerDown = (event: ReactPointerEvent<HTMLElement>) => {
    const grip = (event.target as HTMLElement).closest<HTMLElement>('[data-part="grip"], [data-drag-group]')
    if (!grip || event.button !== 0) return
    const list = event.currentTarget
    const groupId = grip.dataset.dragGroup
    const group = groups.find(({ id }) => id === groupId)
    const itemId = rowOf(grip)?.dataset.rowId ?? ''
    const { selected } = view.getState()
    // A selected row takes the whole selection along; any other row moves alone and leaves the
    // selection as it is.
    const ids = selected.has(itemId) ? [...selected] : [itemId]
    const name =
      grip.closest('.head, [data-row-id]')?.querySelector('.name, [data-category-id]')?.textContent ?? ''
    dragWithLine(event, {
      list,
      label: ids.length > 1 && !group ? `${name} +${ids.length - 1}` : name,
      findDrop: (x, y) => (group ? dropOfGroup(x, y) : dropOfRows(x, y, ids)),
      onDrop: (drop) => {
        if (group) actions.moveCategories(group.categoryIds, drop.beforeId)
        else actions.moveTo(ids, drop.categoryId, drop.beforeId)
      },
    })
  }
  return { onPointerDown: handlePointerDown }
}
