import { blockPrecacheRegistration, isOfflineCachingOn } from '@/data/offline'
import { isNativePlatform } from '@/shared/services/native'
import { startOtaBootCheck } from './otaBootCheck'
import { registerServiceWorker } from './registerServiceWorker'
import { checkBundleFreshness } from './staleBundleGuard'
import { installUpdateToast, startUpdateOrchestrator } from './swUpdateOrchestrator'

/** A newer service worker brings the newer build by itself; only where there is none may the page be stale. */
async function checkWhetherStale(registration: ServiceWorkerRegistration | undefined): Promise<void> {
  await registration?.update().catch(() => {}) // The check below tells whether the server answers.
  if (!registration?.installing && !registration?.waiting) await checkBundleFreshness('start')
}

/**
 * A first visit that loses its network before the application is on the device leaves no worker behind. Without one the
 * next reload offline would show nothing, so it is fetched as soon as that may work.
 */
function keepTrying(): void {
  const tryAgain = async () => {
    if (navigator.onLine && !(await navigator.serviceWorker?.getRegistration())) await registerServiceWorker()
  }
  window.addEventListener('online', () => void tryAgain())
  document.addEventListener('visibilitychange', () => void tryAgain())
}

/** Keeps the running code current, for the life of the page. */
export function startUpdates(): void {
  if (isNativePlatform()) {
    startOtaBootCheck()
    return
  }
  if (!isOfflineCachingOn()) blockPrecacheRegistration()
  installUpdateToast()
  startUpdateOrchestrator()
  void registerServiceWorker().then(checkWhetherStale)
  keepTrying()
}
