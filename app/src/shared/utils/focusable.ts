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

/** What the Tab key reaches inside an element, in order. */
export const findFocusable = (container: HTMLElement): HTMLElement[] =>
  [...container.querySelectorAll<HTMLElement>(focusable)].filter(
    (element) =>
      element.tabIndex >= 0 &&
      !element.closest('[inert], [hidden]') &&
      (element.checkVisibility?.({ visibilityProperty: true }) ?? true),
  )

/** Leads from a search to its first result. */
export const focusFirstRow = (): void =>
  document.querySelector<HTMLElement>('.ui-long-list [data-row-id]')?.focus()
