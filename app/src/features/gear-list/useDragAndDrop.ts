import type { PointerEvent as ReactPointerEvent } from 'react'
import type { GearLine } from '@/data/projects'
import type { GearGroup } from './gearGroups'
import { useGearList } from './gearListView'

/** Where dragged rows or categories would go now, and where the line shows it. */
interface Drop {
  categoryId: string
  beforeId: string | null
  y: number
}

const startDistance = 4
/** Near the edges of the window the page scrolls along. */
const edge = 70
const fastest = 16

const rowOf = (element: Element | null) => element?.closest<HTMLElement>('[data-row-id]')

/** The first row on a line; null where none stands. */
const firstIdOf = (line: GearLine | undefined): string | null => {
  if (line?.kind === 'set') return line.itemIds[0] ?? null
  return line?.kind === 'item' ? line.id : null
}

/**
 * Drags rows by their handles, and whole categories while only they are shown. Everything that follows the
 * pointer is drawn without React: a long list must not render for each move.
 */
export function useDragAndDrop(groups: readonly GearGroup[]) {
  const { view, actions } = useGearList()

  const dropOfRows = (x: number, y: number, ids: readonly string[]): Drop | null => {
    const under = document.elementFromPoint(x, y)
    const lines = groups.flatMap(({ rows }) => rows)
    // Rows of a gear set change places among themselves only.
    const set = lines.find((line) => line.kind === 'set' && ids.every((id) => line.itemIds.includes(id)))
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
    const line = lines.find(
      ({ id, ...rest }) => id === rowId || ('itemIds' in rest && rest.itemIds.includes(rowId)),
    )
    if (!row || !line || line.kind === 'removed' || (set && line !== set)) return null
    const box = row.getBoundingClientRect()
    const isAbove = y < box.top + box.height / 2 && line.kind !== 'heading'
    const next = lines[lines.indexOf(line) + 1]
    const follower = next?.categoryId === line.categoryId ? firstIdOf(next) : null
    const before = isAbove ? firstIdOf(line) : follower
    const siblings = set?.kind === 'set' ? set.itemIds : []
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
    const ids = selected.has(itemId) ? [...selected] : [itemId]
    const start = { x: event.clientX, y: event.clientY }
    const pointer = { ...start }
    const line = document.createElement('div')
    line.className = 'gear-drop'
    const label = document.createElement('div')
    label.className = 'ui-dragged ui-tooltip'
    const name =
      grip.closest('.head, [data-row-id]')?.querySelector('.name, [data-category-id]')?.textContent ?? ''
    label.textContent = ids.length > 1 && !group ? `${name} +${ids.length - 1}` : name
    let drop: Drop | null = null
    let frame = 0
    event.preventDefault()

    const draw = () => {
      const top = Number.parseFloat(getComputedStyle(list).getPropertyValue('--sticky-end')) || 160
      const near =
        Math.max(top + edge - pointer.y, 0) || -Math.max(pointer.y - (window.innerHeight - edge), 0)
      if (near) window.scrollBy(0, -Math.sign(near) * Math.min(fastest, Math.abs(near) / 3))
      const box = list.getBoundingClientRect()
      const x = Math.min(Math.max(pointer.x, box.left + 60), box.right - 60)
      drop = group ? dropOfGroup(x, pointer.y) : dropOfRows(x, pointer.y, ids)
      line.hidden = !drop
      if (drop) line.style.cssText = `top: ${drop.y - 1}px; left: ${box.left}px; width: ${box.width}px`
      label.style.transform = `translate(${pointer.x + 14}px, ${pointer.y + 10}px)`
      frame = requestAnimationFrame(draw)
    }
    const handleMove = (move: PointerEvent) => {
      pointer.x = move.clientX
      pointer.y = move.clientY
      if (frame || Math.hypot(pointer.x - start.x, pointer.y - start.y) < startDistance) return
      document.body.append(line, label)
      list.dataset.dragging = 'true'
      draw()
    }
    const finish = (isDropped: boolean) => {
      controller.abort()
      cancelAnimationFrame(frame)
      line.remove()
      label.remove()
      delete list.dataset.dragging
      if (!isDropped || !frame || !drop) return
      if (group) actions.moveCategories(group.categoryIds, drop.beforeId)
      else actions.moveTo(ids, drop.categoryId, drop.beforeId)
    }
    const controller = new AbortController()
    const { signal } = controller
    window.addEventListener('pointermove', handleMove, { signal })
    window.addEventListener('pointerup', () => finish(true), { signal })
    window.addEventListener('pointercancel', () => finish(false), { signal })
    window.addEventListener(
      'keydown',
      (key) => {
        if (key.key !== 'Escape') return
        key.preventDefault()
        finish(false)
      },
      { signal, capture: true },
    )
  }
  return { onPointerDown: handlePointerDown }
}
