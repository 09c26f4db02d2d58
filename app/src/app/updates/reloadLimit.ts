const reloadWindow = 60_000
const reloadedAtKey = 'kvr:swReloadedAt'

/** Whether this tab may reload by itself now. If it may, it can't again within a minute. */
export function claimReload(): boolean {
  try {
    if (Date.now() - (Number(sessionStorage.getItem(reloadedAtKey)) || 0) < reloadWindow) return false
    sessionStorage.setItem(reloadedAtKey, String(Date.now()))
    return true
  } catch {
    return false // Unthrottled reloads could follow each other for ever.
  }
}
