/**
 * Lets the press that has just left a field not send its form, and leads back to the field. Otherwise the form would be
 * saved without what was typed there, and be gone before anybody has read what is wrong with it. The next press counts.
 */
export function holdSubmit(field: HTMLInputElement): void {
  const nextPress = new AbortController()
  const options = { capture: true, signal: nextPress.signal }
  const refuse = (event: Event) => {
    if (event.target !== field.form) return
    nextPress.abort() // A screen reader's next press may be neither of those below.
    event.preventDefault()
    event.stopPropagation()
    field.focus()
  }
  document.addEventListener('submit', refuse, options)
  for (const press of ['pointerdown', 'keydown'])
    document.addEventListener(press, () => nextPress.abort(), options)
}
