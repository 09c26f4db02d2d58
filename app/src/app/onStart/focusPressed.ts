/**
 * Safari gives a button the focus only where it has a tabindex. Without it, what shows beside a field in use, such as the
 * searches from before, is gone before the press that was meant for it counts.
 */
export default function focusPressed(): void {
  const makeFocusable = ({ target }: Event) => {
    const pressed = target instanceof Element ? target.closest('button, a[href], input, select') : null
    if (pressed && !pressed.hasAttribute('tabindex')) pressed.setAttribute('tabindex', '0')
  }
  window.addEventListener('mousedown', makeFocusable, { capture: true })
}
