/*
 * Moves through a list of days by keyboard and tells the caller which day to go to. The place in
 * the list lives in a ref, which the open day sets and key presses move on without a render.
 */
import { useEffect, useEffectEvent, useRef } from 'react'
import { isDialogOpen } from '@/shared/utils/isDialogOpen'
import { isEditableTarget } from '@/shared/utils/isEditableTarget'

const steps: Record<string, number> = { PageDown: 1, j: 1, J: 1, PageUp: -1, k: -1, K: -1 }

/** Page keys, or J and K, go from day to day, beginning with the open one. */
export function useScheduleDayNavigation<Day>(
  days: readonly Day[],
  navigate: (day: Day) => void,
  open?: Day,
): void {
  const position = useRef(0)
  useEffect(() => {
    // An open day that is not in the list gives -1, from where a step either way lands on the
    // first day.
    if (open) position.current = days.indexOf(open)
  }, [days, open])
  const handleKey = useEffectEvent((event: KeyboardEvent) => {
    const step = Object.hasOwn(steps, event.key) ? steps[event.key] : undefined
    if (!step || !days.length || event.ctrlKey || event.metaKey || event.altKey) return
    if (isEditableTarget(event) || isDialogOpen()) return
    event.preventDefault()
    // Stops at both ends: on the last of five days, a step forward stays at 4.
    position.current = Math.min(days.length - 1, Math.max(0, position.current + step))
    navigate(days[position.current] as Day)
  })
  // Listens once for the whole life of the component; the effect event still sees the latest days
  // and navigate.
  useEffect(() => {
    const listen = (event: KeyboardEvent) => handleKey(event)
    window.addEventListener('keydown', listen)
    return () => window.removeEventListener('keydown', listen)
  }, [])
}
