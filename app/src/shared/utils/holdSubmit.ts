/**
 * Lets the press that has just left a field not send its form, and leads back to the field. Otherwise the form would be
 * saved without what was typed there, and be gone before anybody has read what is wrong with it. The next press counts.
 * Buttons that save outside of a form are marked with `data-saves`.
 */
export function holdSubmit(field: HTMLInputElement): void {
  const nextPress = new AbortController()
  const options = { capture: true, signal: nextPress.signal }
  const refuse = (event: Event) => {
    const { type, target } = event
    const isSaving =
      type === 'submit' ? target === field.form : target instanceof Element && target.closest('[data-saves]')
    if (!isSaving) return
    nextPress.abort() // A screen reader's next press may be neither of those below.
    event.preventDefault()
    event.stopPropagation()
    field.focus()
  }
  for (const save of ['submit', 'click']) document.addEventListener(save, refuse, options)
  for (const press of ['pointerdown', 'keydown'])
    document.addEventListener(press, () => nextPress.abort(), options)
}
