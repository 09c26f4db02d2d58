/** Remembers the text of the field that has the focus, so that a code typed into it can be taken back. */
export function fieldGuard() {
  const { activeElement: field } = document
  const isText = field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement
  const value = isText ? field.value : ''
  return {
    isText: isText && !field.matches('[type="checkbox"], [type="radio"]'),
    restore() {
      if (!isText || field.value === value) return
      // React compares with the last value that it set itself: only the browser's own setter shows it the change.
      const owner = field instanceof HTMLInputElement ? HTMLInputElement : HTMLTextAreaElement
      Object.getOwnPropertyDescriptor(owner.prototype, 'value')?.set?.call(field, value)
      field.dispatchEvent(new Event('input', { bubbles: true }))
    },
  }
}
