const focusable = [
  'a[href]',
  'button:not(:disabled)',
  'input:not(:disabled):not([type="hidden"])',
  'select:not(:disabled)',
  'textarea:not(:disabled)',
  'summary',
  'audio[controls]',
  'video[controls]',
  '[contenteditable]:not([contenteditable="false"])',
  '[tabindex]',
].join(',')

/** Of radio buttons with a choice, Tab reaches only the chosen one. */
const isOtherChoice = (element: HTMLElement, container: HTMLElement): boolean =>
  element instanceof HTMLInputElement &&
  element.type === 'radio' &&
  !element.checked &&
  container.querySelector(`[type="radio"][name="${CSS.escape(element.name)}"]:checked`) !== null

/** What the Tab key reaches inside an element, in order. */
export const findFocusable = (container: HTMLElement): HTMLElement[] =>
  [...container.querySelectorAll<HTMLElement>(focusable)].filter(
    (element) =>
      element.tabIndex >= 0 &&
      !element.closest('[inert], [hidden]') &&
      !isOtherChoice(element, container) &&
      (element.checkVisibility?.({ visibilityProperty: true }) ?? true),
  )

/** Leads from a search to its first result. */
export const focusFirstRow = (): void =>
  document.querySelector<HTMLElement>('.ui-long-list [data-row-id]')?.focus()

/**
 * Call it before a pressed button goes, as with the row that it deletes: what comes next gets the focus then. Only
 * those who press by key need that; a field would bring up the keyboard of a phone.
 */
export function keepFocus(pressed: Element, area = pressed.closest('main, [role="dialog"]')): void {
  if (!(area instanceof HTMLElement) || !pressed.matches(':focus-visible')) return
  const stops = findFocusable(area)
  const place = stops.indexOf(pressed as HTMLElement)
  requestAnimationFrame(() => {
    if (document.activeElement !== document.body) return
    const others = [...stops.slice(place + 1), ...stops.slice(0, place).reverse()]
    others.find(({ isConnected }) => isConnected)?.focus()
  })
}
