import { reportWarn } from '@/shared/services/logger'
import { isInUse } from '@/shared/utils/isInUse'
import { isLeaving } from '@/shared/utils/isLeaving'
import { isServerThere } from '@/shared/utils/isServerThere'
import { reloadApp } from '@/shared/utils/reloadApp'

const reloadedAtKey = 'chunk_load_error_reloaded_at'
const reloadGap = 60_000

const fetchFailures = ['failed to fetch', 'networkerror', 'load failed']
const connectionFailures = [
  'err_internet_disconnected',
  'err_network',
  'err_connection',
  'err_address_unreachable',
  'err_http2_ping_failed',
]

function isNetworkFailure(reason: unknown): boolean {
  const { name, message } = (reason ?? {}) as { name?: unknown; message?: unknown }
  const text = String(message ?? reason ?? '').toLowerCase()
  return (
    (name === 'TypeError' && fetchFailures.some((part) => text.includes(part))) ||
    connectionFailures.some((part) => text.includes(part)) ||
    navigator.onLine === false
  )
}

/** Without a network many requests fail, and nothing is wrong; every other rejection stays visible. */
export function handleUnhandledRejection(event: PromiseRejectionEvent): void {
  if (!isNetworkFailure(event.reason)) return
  event.preventDefault()
  reportWarn({
    message: 'Suppressed offline/network unhandled rejection',
    error: event.reason,
    source: 'main.unhandledrejection',
  })
}

/** After a deployment the page may ask for chunks that are gone; a reload brings the new ones. */
export async function handlePreloadError(event: Event & { payload?: unknown }): Promise<void> {
  // A reload could only lose the page that still works, the one that somebody goes to, or what somebody is in the middle of.
  const isKept = () => navigator.onLine === false || isLeaving() || isInUse()
  if (isKept() || !(await isServerThere()) || isKept()) return
  reportWarn({
    message: 'A chunk preload failed, forcing a reload',
    error: event.payload,
    source: 'main',
  })
  let reloadedAt = 0
  try {
    reloadedAt = Number(sessionStorage.getItem(reloadedAtKey)) || 0
    if (Date.now() - reloadedAt > reloadGap) {
      sessionStorage.setItem(reloadedAtKey, String(Date.now()))
      reloadApp()
      return
    }
  } catch {
    // A reload that cannot be remembered could repeat for ever.
  }
  reportWarn({ message: 'Throttled chunk-error reload (reloaded within the last minute).', source: 'main' })
}

export function installGlobalHandlers(): void {
  window.addEventListener('unhandledrejection', handleUnhandledRejection)
  window.addEventListener('vite:preloadError', handlePreloadError)
}
