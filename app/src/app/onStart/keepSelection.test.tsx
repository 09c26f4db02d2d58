/*
 * Plays the order of events of a press in WebKit and checks that the first press keeps the whole
 * value selected.
 */
import { expect, it } from 'vitest'
import keepSelection from './keepSelection'

/** As WebKit does it: the cursor comes when the press ends, unless somebody prevents that. */
function press(field: HTMLInputElement): void {
  field.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }))
  field.focus()
  // Answers false once a listener has called preventDefault, which takes a cancelable event.
  const isFree = field.dispatchEvent(new MouseEvent('mouseup', { bubbles: true, cancelable: true }))
  if (isFree) field.setSelectionRange(3, 3)
}

it('lets the first press select what a field holds, and the next one set the cursor', () => {
  keepSelection()
  document.body.innerHTML = '<input value="08:00">'
  const field = document.querySelector('input') as HTMLInputElement
  field.addEventListener('focus', () => field.select())
  press(field)
  expect([field.selectionStart, field.selectionEnd]).toEqual([0, 5])
  // The field already has the focus, so no focusin marks it as selected and the cursor lands at 3.
  press(field)
  expect([field.selectionStart, field.selectionEnd]).toEqual([3, 3])
})
