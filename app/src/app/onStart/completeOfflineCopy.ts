/** Asks the service worker to fetch what the copy of the application on this device still lacks. */
export default async function completeOfflineCopy(): Promise<void> {
  if (!navigator.serviceWorker) return
  const { active } = await navigator.serviceWorker.ready // never, while offline caching is switched off
  const ask = () => {
    const loaded = performance.getEntriesByType('resource').map(({ name }) => new URL(name).pathname)
    active?.postMessage({ loaded })
  }
  ask()
  window.addEventListener('online', ask)
}
