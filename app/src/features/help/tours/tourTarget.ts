const openLayers =
  '[role$="dialog"]:not([aria-hidden="true"]), [role="menu"], .ui-layer [role="listbox"], [role="combobox"][aria-expanded="true"]'
/** What closes stays in the page for a moment. */
const isOpen = (layer: Element) => !layer.closest('[data-closed], [data-ending-style]')

/** Dialogs, menus and lists of suggestions close before the tour does. */
export const isLayerOpen = (): boolean => [...document.querySelectorAll(openLayers)].some(isOpen)

/** While a dialog is open, only what is inside it can be used. */
export const findFrontLayer = (): Element =>
  [...document.querySelectorAll('[role$="dialog"]')].filter(isOpen).at(-1) ?? document.body

export const tourSelector = (name: string): string => `[data-tour~="${CSS.escape(name)}"]`

/** The same thing may stand in several places, of which the screen shows one. */
export const findTarget = (name: string): HTMLElement | undefined =>
  [...document.querySelectorAll<HTMLElement>(tourSelector(name))].find(
    (element) =>
      !element.closest('.tour') &&
      element.getClientRects().length > 0 &&
      (element.checkVisibility?.({ visibilityProperty: true }) ?? true),
  )

const chosen = ':checked, [aria-checked="true"], [aria-selected="true"], [aria-pressed="true"]'

/** What a field holds or a group has chosen; null while somebody is still choosing. */
export function shownValue(element: HTMLElement): string | null {
  if (element.matches('[aria-expanded="true"]') || element.querySelector('[aria-expanded="true"]'))
    return null
  const field = element.matches('input, textarea') ? element : element.querySelector('input, textarea')
  const text = field ? (field as HTMLInputElement).value : element.textContent
  return [text, ...[...element.querySelectorAll(chosen)].map((part) => part.textContent)].join()
}

const barHeight = 64

/** Whether something that stays in its place while the page scrolls lies over it, such as the answer of a tool. */
function isCovered(element: HTMLElement): boolean {
  const { left, top, width, height } = element.getBoundingClientRect()
  const [front = element] = document
    .elementsFromPoint(left + width / 2, top + height / 2)
    .filter((part) => !part.closest('.tour'))
  return !front.contains(element) && !element.contains(front)
}

/** Between the bars of the frame, and with room for the card below it. */
export function bringIntoView(element: HTMLElement, cardHeight: number): void {
  const { top, bottom, height } = element.getBoundingClientRect()
  const room = window.innerHeight - barHeight
  const hasRoom = top - barHeight > cardHeight || room - bottom > cardHeight || height > room / 2
  if (top >= barHeight && bottom <= room && hasRoom && !isCovered(element)) return
  const { scrollMarginTop } = element.style
  element.style.scrollMarginTop = `${barHeight + 24}px`
  element.scrollIntoView({ block: 'start' })
  element.style.scrollMarginTop = scrollMarginTop
  if (isCovered(element)) element.scrollIntoView({ block: 'center' })
}
