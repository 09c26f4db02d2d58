const isWholeSelected = (target: EventTarget | null): boolean =>
  target instanceof HTMLInputElement &&
  target.value !== '' &&
  target.selectionStart === 0 &&
  target.selectionEnd === target.value.length

/**
 * Many fields select what they hold once they get the focus, so that typing replaces it. When the press ends, WebKit would
 * set the cursor in its place: "615" typed into "08:00" made no time, and the old one came back.
 */
export default function keepSelection(): void {
  let isPressed = false
  let selected: EventTarget | null = null
  const begin = () => {
    isPressed = true
    selected = null
  }
  window.addEventListener('mousedown', begin, { capture: true })
  window.addEventListener('focusin', ({ target }) => {
    if (isPressed && isWholeSelected(target)) selected = target
  })
  window.addEventListener('mouseup', (event) => {
    isPressed = false
    if (selected === event.target && isWholeSelected(selected)) event.preventDefault()
  })
}
