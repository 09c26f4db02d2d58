import { type KeyboardEvent, type MouseEvent, useEffect, useRef } from 'react'

/** Longer than the pause within a double tap, in milliseconds. */
const longestPause = 600

/** The press that has closed a dialog or a menu ends with it: its second tap would reach whatever stands below. */
export function swallowRest(): void {
  const stop = () => window.removeEventListener('click', hear, true)
  const hear = (event: Event) => {
    if ((event as UIEvent).detail < 2) return stop()
    event.preventDefault()
    event.stopPropagation()
  }
  window.addEventListener('click', hear, true)
  setTimeout(stop, longestPause)
}

/**
 * Lets a dialog take only presses that began in it, and all of those. The second tap of a double one, or a held Enter,
 * still belongs to the button that opened it, and would answer a question that nobody has read.
 */
export function useOwnPresses(isOpen: boolean) {
  const hasBegun = useRef(false)
  useEffect(() => {
    if (!isOpen) return
    return () => {
      hasBegun.current = false
      swallowRest()
    }
  }, [isOpen])
  const follow = (event: KeyboardEvent | MouseEvent, isRest: boolean) => {
    if (!isRest) hasBegun.current = true
    if (hasBegun.current) return
    event.preventDefault()
    event.stopPropagation()
  }
  return {
    onClickCapture: (event: MouseEvent) => follow(event, event.detail > 1),
    onKeyDownCapture: (event: KeyboardEvent) => follow(event, event.repeat),
  }
}
