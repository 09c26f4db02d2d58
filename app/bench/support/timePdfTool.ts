/** Within the page: whoever looks from outside sees the result up to half a second later. */
export const timePdfTool = () =>
  new Promise<number>((resolve) => {
    const start = performance.now()
    new MutationObserver((_, observer) => {
      if (!document.querySelector('.tool-result')) return
      observer.disconnect()
      resolve(performance.now() - start)
    }).observe(document.body, { childList: true, subtree: true })
    document.querySelector<HTMLElement>('.pdf-tool .start .primary')?.click()
  })
