/*
 * Lets a strip be dragged by mouse or pen across the board of days. The returned handler belongs
 * on the board's pointer down: it finds the pressed strip through its data-strip attribute and
 * starts the drag. While that runs, findDrop turns the pointer's position into a target and a line
 * to draw, and the drop hands the target to move.
 */
import type { PointerEvent } from 'react'
import { type DropLine, dragWithLine } from '@/shared/hooks/ui/dragWithLine'
import type { ScheduleDay, Strip } from './scheduleDays'
import type { StripActions, StripTarget } from './useStripActions'

type Drop = DropLine & StripTarget

const edge = 60

/** Drags strips within a day, to another one, and back among those without a day. */
export function useStripDrag(
  days: readonly ScheduleDay[],
  waiting: readonly Strip[],
  move: StripActions['move'],
) {
  const findDrop = (board: HTMLElement, x: number, y: number, ids: readonly string[]): Drop | null => {
    const box = board.getBoundingClientRect()
    // Positive near the left edge, negative near the right one, zero between. The left zone begins
    // 60 pixels further in.
    const near = Math.max(0, edge - (x - box.left - 60)) || -Math.max(0, edge - (box.right - x))
    // Scrolls faster the closer the pointer is to the edge: 30 pixels into the zone moves the
    // board by 10, and from 42 on by 14 at most.
    if (near) board.scrollBy(-Math.sign(near) * Math.min(14, Math.abs(near) / 3), 0)
    const column = document.elementFromPoint(x, y)?.closest<HTMLElement>('[data-day]')
    if (!column) return null
    // A column whose data-day is empty or 0 is the one for strips without a day.
    const day = Number(column.dataset.day) || null
    const { left, width, bottom, top } = column.getBoundingClientRect()
    const place = { day, left: left + 4, width: width - 8 }
    // Strips without a day take no place among each other, so the line just follows the pointer.
    if (!day) return { ...place, before: null, y: Math.max(top, y) }
    const strips =
      days.find(({ number }) => number === day)?.strips.filter(({ id }) => !ids.includes(id)) ?? []
    let last = 0
    for (const strip of strips) {
      // A strip that has no element in the column is passed over, so it cannot be a target.
      const element = column.querySelector(`[data-strip="${CSS.escape(strip.id)}"]`)
      const there = element?.getBoundingClientRect()
      if (!there) continue
      // The middle of a strip decides: one from 100 to 140 takes the drop before itself down to
      // 120, and below that the next one is tried.
      if (y < there.top + there.height / 2) return { ...place, before: strip, y: there.top }
      last = there.bottom
    }
    // Below all strips the drop goes to the end. The line sits under the last strip but not below
    // the column, and 60 pixels down where no strip was found.
    return { ...place, before: null, y: Math.min(bottom, last || top + 60) }
  }

  return (event: PointerEvent<HTMLElement>) => {
    const element = (event.target as HTMLElement).closest<HTMLElement>('[data-strip]')
    const all = [...waiting, ...days.flatMap(({ strips }) => strips)]
    const strip = all.find(({ id }) => id === element?.dataset.strip)
    // A finger scrolls the board; there the menu of a strip moves it.
    if (!strip || event.button !== 0 || event.pointerType === 'touch') return
    const board = event.currentTarget
    const ids = strip.shots.map(({ id }) => id)
    // The drag keeps the press from doing that.
    element?.focus({ preventScroll: true })
    dragWithLine(event, {
      list: board,
      label: element?.querySelector('b')?.textContent ?? '',
      findDrop: (x, y) => findDrop(board, x, y, ids),
      onDrop: (drop) => move(ids, drop),
    })
  }
}
