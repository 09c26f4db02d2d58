import type { FocusEvent } from 'react'
import { flushSync } from 'react-dom'

/**
 * Does work that moves parts of the page, such as to add a row above them. A press that has just begun reaches its button
 * first: what moves away under a finger is missed. What the button does finds the work done.
 */
function afterPress(work: () => void): void {
  if (!document.querySelector(':active')) {
    work()
    return
  }
  let isDone = false
  const once = () => {
    window.removeEventListener('click', once, true)
    if (!isDone) flushSync(work)
    isDone = true
  }
  window.addEventListener('click', once, true)
  // A press that ends elsewhere clicks nothing.
  window.addEventListener('pointerup', () => setTimeout(once, 50), { once: true })
  window.addEventListener('pointercancel', once, { once: true })
}

const dialogOf = (target: EventTarget | null) => (target as Element | null)?.closest?.('[role$="dialog"]')

/**
 * For the row in which somebody types what is to be added: whoever goes on elsewhere without Enter has meant it, and would
 * miss it on the paper. A dialog that the row itself opens, to choose from a list, is not elsewhere.
 */
export const whenLeft =
  (keep: () => void) =>
  ({ currentTarget, relatedTarget }: FocusEvent<HTMLElement>): void => {
    const isInDialog = relatedTarget !== null && dialogOf(relatedTarget) !== dialogOf(currentTarget)
    // The window alone may have lost the focus.
    if (!isInDialog && !currentTarget.contains(relatedTarget) && document.hasFocus()) afterPress(keep)
  }
