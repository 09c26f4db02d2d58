/** Whether a keyboard event types into a text field, a text area or editable content. */
export function isEditableTarget(event: Pick<Event, 'target'>): boolean {
  const element = event.target
  if (!(element instanceof HTMLElement)) return false
  if (element.isContentEditable) return true
  if (element instanceof HTMLInputElement) {
    return !['button', 'checkbox', 'radio', 'submit', 'reset', 'range', 'color', 'file'].includes(
      element.type,
    )
  }
  return element instanceof HTMLTextAreaElement || element instanceof HTMLSelectElement
}
