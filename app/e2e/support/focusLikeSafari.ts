import type { Page } from '@playwright/test'

/** Lets a press give the focus as Safari does: to fields, and to what has a tabindex, but to no other button or slider. */
export async function focusLikeSafari(page: Page): Promise<void> {
  await page.addInitScript(() => {
    const typed =
      'textarea, summary, input:not([type="button"], [type="checkbox"], [type="radio"], [type="range"])'
    window.addEventListener('mousedown', (event) => {
      const pressed = event.target as Element
      const usual = pressed.closest(`[tabindex], a[href], button, input, ${typed}`)
      const next = pressed.closest<HTMLElement>(`[tabindex], ${typed}`)
      if (event.defaultPrevented || next === usual) return
      event.preventDefault()
      if (next) next.focus()
      else (document.activeElement as HTMLElement | null)?.blur()
    })
  })
}
