import { findFocusable } from './focusable'
import { isEditableTarget } from './isEditableTarget'

/** A button that does nothing with letters; those that open a list choose from it by them. */
const isPlainButton = (element: unknown): element is HTMLButtonElement =>
  element instanceof HTMLButtonElement &&
  !element.hasAttribute('role') &&
  !element.hasAttribute('aria-haspopup')

/**
 * Lets the field after a button take what somebody types there. Tab stops at a button between two fields, and
 * the letters meant for the second would be lost. A field that holds something stays as it is.
 */
export function typeOnward(event: KeyboardEvent, form: HTMLElement): void {
  const { key, target, ctrlKey, metaKey, altKey, defaultPrevented } = event
  if (key.length !== 1 || key === ' ' || ctrlKey || metaKey || altKey || defaultPrevented) return
  if (!isPlainButton(target)) return
  const stops = findFocusable(form)
  const next = stops.slice(stops.indexOf(target) + 1).find((stop) => !isPlainButton(stop))
  if (!isEditableTarget({ target: next ?? null }) || next instanceof HTMLSelectElement) return
  const { value, readOnly } = next as HTMLInputElement | HTMLTextAreaElement
  if (value === '' && !readOnly) next?.focus()
}
