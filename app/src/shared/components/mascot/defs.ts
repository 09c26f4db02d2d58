/**
 * Builds one hidden SVG with the gradients and the clip path that the figures refer to by id, and
 * keeps it in the page while a figure needs it. The first call of `acquireMascotDefs` adds it, and
 * the last release removes it.
 */
const shades = [
  ['limb', 'x2="1"', '#4B5679', '#333C58'],
  ['barrel', 'x2="1"', '#C3CDE2', '#8592B3'],
  ['glove', 'x2="0" y2="1"', 'var(--zorbit-glove)', 'var(--zorbit-glove)'],
] as const

const defs = `<svg width="0" height="0" aria-hidden="true"><defs>${shades
  .map(
    ([id, direction, from, to]) =>
      `<linearGradient id="zorbit-${id}" ${direction} gradientUnits="objectBoundingBox"><stop style="stop-color:${from}"/><stop offset="1" style="stop-color:${to}"/></linearGradient>`,
  )
  .join('')}<linearGradient id="zorbit-shade" x2="0" y2="1"><stop stop-color="#fff" stop-opacity=".13"/>
<stop offset=".45" stop-color="#fff" stop-opacity="0"/><stop offset="1" stop-opacity=".2"/></linearGradient>
<clipPath id="zorbit-glass"><circle cx="122" cy="100" r="23"/></clipPath></defs></svg>`

let container: HTMLElement | null = null
let users = 0

/** All figures of a page share their gradients. Answers what releases them. */
export function acquireMascotDefs(): () => void {
  // Without a document, as in server rendering, nothing is added or counted, so the release has
  // nothing to do.
  if (typeof document === 'undefined') return () => {}
  if (users === 0) {
    container = document.createElement('div')
    container.setAttribute('data-zorbit-defs', '')
    container.style.cssText = 'position:absolute;width:0;height:0;overflow:hidden;pointer-events:none'
    container.innerHTML = defs
    document.body.append(container)
  }
  users += 1
  // A release counts once. With two figures, a second call from the first would bring `users` to 0
  // and take the gradients from the other.
  let isReleased = false
  return () => {
    if (isReleased) return
    isReleased = true
    users -= 1
    if (users > 0) return
    container?.remove()
    container = null
  }
}
