import { type KeyboardEvent, useEffect, useRef } from 'react'

/** Set while a key leads to another day, whose first field then gets the focus. */
let isMoving = false

interface DayKeys {
  day: number
  onDay: (day: number) => void
  onLikeBefore?: () => void
}

/**
 * Enter goes on to the next day, with Shift back to the one before, and with Ctrl or ⌘ it first takes over the times of
 * the last day: so a week needs no mouse.
 */
export function useDayKeys({ day, onDay, onLikeBefore }: DayKeys) {
  const form = useRef<HTMLDivElement>(null)
  useEffect(() => {
    if (!isMoving) return
    isMoving = false
    form.current?.querySelector('input')?.focus()
  }, [])
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.key !== 'Enter' || !(event.target instanceof HTMLInputElement)) return
    event.preventDefault()
    if (event.ctrlKey || event.metaKey) onLikeBefore?.()
    isMoving = true
    onDay(day + (event.shiftKey ? -1 : 1))
  }
  return { form, onKeyDown }
}
