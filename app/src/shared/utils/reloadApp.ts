/**
 * Loads the page again. A hard reload first renews the browser's copy of the entry page: an old copy would ask
 * for the same missing chunks again.
 */
export function reloadApp({ hard = false } = {}): void {
  if (typeof window === 'undefined') return
  const reload = () => window.location.reload()
  if (!hard) reload()
  else
    fetch(window.location.href, { cache: 'reload', signal: AbortSignal.timeout(3000) }).then(reload, reload)
}
