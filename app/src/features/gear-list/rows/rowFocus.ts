const rowsAround = (element: Element) =>
  element.closest('.ui-long-list')?.querySelectorAll<HTMLElement>('[data-row-id]') ?? []

/** The row above or below on screen, also inside gear sets; rows just outside the window are drawn too. */
export function neighbourOf(row: Element, step: 1 | -1): HTMLElement | null {
  const rows = [...rowsAround(row)]
  return rows[rows.indexOf(row as HTMLElement) + step] ?? null
}

/** The browser scrolls a focused row into view; `scroll-margin` keeps it clear of what sticks there. */
export function focusRow(row: HTMLElement | null): void {
  row?.focus({ preventScroll: true })
  row?.scrollIntoView({ block: 'nearest' })
}

/** Goes from a row to the button that folds its category; does nothing outside the list. */
export const focusHeaderOf = (row: Element | null): void =>
  row?.closest('[role="rowgroup"]')?.querySelector<HTMLElement>('.head .ui-fold')?.focus()
