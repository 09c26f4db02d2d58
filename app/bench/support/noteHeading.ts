/** Runs in the page and marks when its heading came: the bench itself looks only now and then. */
export function noteHeading() {
  const look = () => {
    if (!document.querySelector('h1')) return
    performance.mark('shown')
    observer.disconnect()
  }
  const observer = new MutationObserver(look)
  observer.observe(document, { childList: true, subtree: true })
}
