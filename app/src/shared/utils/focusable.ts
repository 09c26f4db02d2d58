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

const longestWaitMs = 10_000

/**
 * Call it before a pressed button goes, as with the row that it deletes: what comes next gets the focus then, also where
 * the server has to answer first. Only those who press by key need that; a field would bring up the keyboard of a phone.
 */
export function keepFocus(
  pressed: Element | null,
  area = pressed?.closest('main, [role="dialog"]') ?? null,
): void {
  if (!pressed || !(area instanceof HTMLElement) || !pressed.matches(':focus-visible')) return
  const stops = findFocusable(area)
  const place = stops.indexOf(pressed as HTMLElement)
  const leadOn = () => {
    if (pressed.isConnected) return
    observer.disconnect()
    // Dialogs take the focus themselves once it is lost.
    if (document.activeElement !== document.body && document.activeElement !== area) return
    const others = [...stops.slice(place + 1), ...stops.slice(0, place).reverse()]
    const next = others.find((stop) => stop.isConnected && !stop.matches('[data-careful]'))
    next?.focus()
    // They take it once more with the next frame.
    requestAnimationFrame(() => {
      if (document.activeElement === area) next?.focus()
    })
  }
  const observer = new MutationObserver(leadOn)
  observer.observe(document.body, { childList: true, subtree: true })
  requestAnimationFrame(leadOn)
  setTimeout(() => observer.disconnect(), longestWaitMs)
}
