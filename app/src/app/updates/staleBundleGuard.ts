import { translate } from '@/i18n'
import { appBuildId } from '@/shared/services/config'
import { reportInfo, reportWarn } from '@/shared/services/logger'
import { isNativePlatform } from '@/shared/services/native'
import { appStorage } from '@/shared/services/settings'
import { showToast } from '@/shared/services/showToast'
import { reloadApp } from '@/shared/utils/reloadApp'
import { claimReload } from './reloadLimit'

const source = 'staleBundleGuard'
/** The build for which a recovery was last started: a second one would not help. */
const markerKey = 'staleBundleTarget'

const longestWait = 10_000

let isRecovering = false

async function fetchDeployedBuild(): Promise<string | null> {
  const response = await fetch('/version.json', {
    cache: 'no-store',
    signal: AbortSignal.timeout(longestWait),
  })
  if (!response.ok) throw new Error(`version.json answered ${response.status}`)
  const { buildId } = (await response.json()) as { buildId?: unknown }
  return typeof buildId === 'string' && buildId ? buildId : null
}

/** Removes every service worker and cached page file of this origin; the user's data is none of them. */
export async function clearServiceWorkersAndCaches(): Promise<void> {
  if (typeof window === 'undefined' || isNativePlatform()) return
  // Each step counts on its own: what cannot be removed must not keep the rest.
  const removeWorkers = async () => {
    const registrations = (await navigator.serviceWorker?.getRegistrations()) ?? []
    await Promise.allSettled(registrations.map((registration) => registration.unregister()))
  }
  const removeCaches = async () => {
    if (!('caches' in window)) return
    await Promise.allSettled((await caches.keys()).map((name) => caches.delete(name)))
  }
  await Promise.allSettled([removeWorkers(), removeCaches()])
}

/** Fetches the whole application anew, once for each deployed build. Answers whether the page reloads. */
export async function recoverFromStaleBundle(targetId: string, reason: string): Promise<boolean> {
  if (isRecovering) return false
  isRecovering = true
  const context = { targetId, reason }
  // Where the marker cannot be kept the page could reload for ever.
  if (appStorage.get(markerKey) === targetId || !appStorage.set(markerKey, targetId)) {
    reportWarn({ message: 'Stale bundle persists after one recovery — not looping', source, context })
    isRecovering = false
    return false
  }
  // Two servers with different builds may answer in turns.
  if (!claimReload()) {
    reportWarn({
      message: 'Throttled stale bundle recovery (another reload within last minute)',
      source,
      context,
    })
    isRecovering = false
    return false
  }
  reportInfo({
    message: 'Recovering from stale bundle — purging caches + service workers, then reloading',
    source,
    context,
  })
  await clearServiceWorkersAndCaches()
  reloadApp()
  return true
}

/** Compares the running build with the deployed one. Answers whether the page reloads to become current. */
export async function checkBundleFreshness(reason: string): Promise<boolean> {
  if (typeof window === 'undefined' || isNativePlatform()) return false
  if (!navigator.serviceWorker || navigator.onLine === false) return false
  let deployed: string | null
  try {
    deployed = await fetchDeployedBuild()
  } catch (error) {
    reportWarn({
      message: 'version.json freshness check failed — staying on current bundle',
      error,
      source,
      context: { reason },
    })
    return false
  }
  if (deployed === null || deployed === appBuildId) {
    appStorage.remove(markerKey)
    return false
  }
  return recoverFromStaleBundle(deployed, reason)
}

/** Fetches the whole application again, if the server answers. Answers whether it does. */
export async function fetchAppAnew(): Promise<boolean> {
  try {
    // "Online" only says that there is a Wi-Fi: without an answer the copy on the device is all there is.
    await fetchDeployedBuild()
  } catch (error) {
    reportWarn({ message: 'The newest version cannot be reached', error, source })
    return false
  }
  await clearServiceWorkersAndCaches()
  reloadApp({ hard: true })
  return true
}

/** Fetches the whole application again because the user asked for it. */
export async function hardRefresh(): Promise<void> {
  if (await fetchAppAnew()) return
  showToast({
    type: 'error',
    code: 'OFFLINE',
    message: translate(
      'sw.unreachable',
      'The newest version cannot be reached. Try again with a better connection.',
    ),
  })
}
