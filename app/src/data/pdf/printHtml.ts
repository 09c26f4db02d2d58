import { isPrintUnavailable } from '@/shared/utils/isPrintUnavailable'

/** Prints a page through a hidden frame. Throws "print-unavailable" where no frame can be printed. */
export function printHtml(html: string): void {
  if (isPrintUnavailable() || typeof document === 'undefined') throw new Error('print-unavailable')

  const frame = document.createElement('iframe')
  frame.title = 'pdf-print-fallback'
  frame.setAttribute('sandbox', 'allow-scripts allow-same-origin allow-modals')
  frame.style.cssText = 'position:fixed;right:0;bottom:0;width:0;height:0;border:0'
  document.body.append(frame)
  const page = frame.contentDocument ?? frame.contentWindow?.document
  if (!page) {
    frame.remove()
    throw new Error('print-unavailable')
  }
  const parsed = new DOMParser().parseFromString(html, 'text/html')
  page.open()
  // The frame loads a second time when the page is closed; only then is there something to print.
  frame.onload = () => {
    frame.contentWindow?.focus()
    frame.contentWindow?.print()
    setTimeout(() => frame.remove(), 1000)
  }
  page.append(page.importNode(parsed.documentElement, true))
  page.close()
}
