import { type KeyboardEvent, type MouseEvent, useRef } from 'react'

/**
 * Lets a dialog take only presses that began in it. The second tap of a double one, or a held Enter, still belongs to
 * the button that opened it, and would answer a question that nobody has read.
 */
export function useOwnPresses() {
  const hasBegun = useRef(false)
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
