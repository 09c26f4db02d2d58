const layers = [
  '[aria-modal="true"]',
  '[role="dialog"]:not([aria-hidden="true"])',
  '[role="alertdialog"]',
  '[role="menu"]',
  '.ui-layer [role="listbox"]',
  '[data-testid="tour-spotlight-overlay"]',
].join(',')

/** Closes the dialog, sheet or menu in front, as Escape does; false when none is open. */
export function closeTopLayer(): boolean {
  // What closes stays in the page for a moment.
  const open = [...document.querySelectorAll(layers)].filter((layer) => !layer.closest('[data-closed]'))
  if (!open.length) return false
  // Some listen on themselves, others on the whole page: the event passes both on its way up.
  const focused = document.activeElement
  const target = open.some((layer) => layer.contains(focused)) ? focused : open.at(-1)
  target?.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true, cancelable: true }))
  return true
}
