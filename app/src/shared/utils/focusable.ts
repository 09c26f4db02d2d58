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
