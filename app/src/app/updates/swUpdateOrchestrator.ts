/*
 * Looks for newer service workers and decides when the page reloads to run their code. Checks
 * start at boot, hourly, and when the page comes online, loses focus or changes visibility; they
 * share one minimum gap. When another worker takes control, a hidden page without unsaved work
 * reloads at once, while others wait for a visibility change. Separately, a toast offers updates
 * announced on the event bus.
 */
import { saveStatusStore } from '@/core/state'
import { translate } from '@/i18n'
import { eventBus } from '@/shared/services/eventBus'
import { reportInfo, reportWarn } from '@/shared/services/logger'
import { dismissToast, showToast } from '@/shared/services/showToast'
import { isInUse } from '@/shared/utils/isInUse'
import { claimReload } from './reloadLimit'

const source = 'swUpdateOrchestrator'
const checkInterval = 60 * 60_000
const smallestCheckGap = 5 * 60_000

let hasStarted = false
let isReloading = false
/**
 * Makes the first check pass, as the time since then is infinite.
 */
let lastCheckAt = Number.NEGATIVE_INFINITY
let seenController: ServiceWorker | null = null
let isReloadDeferred = false

/** Asks for a newer service worker; the answer comes as one that installs. */
export async function checkForWorkerUpdate(trigger: string): Promise<void> {
  // After a check at 10:00, a blur at 10:01 asks nothing, while one at 10:05 goes through.
  if (Date.now() - lastCheckAt < smallestCheckGap) return
  // Noted before asking, so failed checks count towards the gap, too.
  lastCheckAt = Date.now()
  const context = { trigger }
  try {
    const registration = await navigator.serviceWorker.getRegistration()
    if (!registration) return
    await registration.update()
    reportInfo({ message: 'Service worker update check complete', source, context })
  } catch (error) {
    reportWarn({ message: 'Service worker update check failed', error, source, context })
  }
}

export function reloadAfterControllerChange(reason: string): void {
  if (isReloading) return
  const context = { reason }
  // Asking uses up the minute's one reload, so this comes after the test of `isReloading`. A
  // refusal leaves that flag false, and a later change of controller can try again.
  if (!claimReload()) {
    reportWarn({
      message: 'Throttled SW controllerchange reload (another reload within last minute)',
      source,
      context,
    })
    return
  }
  isReloading = true
  reportInfo({ message: 'New service worker took control — reloading to run fresh code', source, context })
  window.location.reload()
}

/** Whether a reload would lose work. While saving fails, as on a full disk, only the open page has the latest edits. */
const isBeingEdited = () => saveStatusStore.getState().failure !== null || isInUse()

const canReloadUnseen = () => document.visibilityState === 'hidden' && !isBeingEdited()

function handleControllerChange(): void {
  if (isReloading) return
  // The page started without a worker, so this one replaces nothing. Remembering it makes the next
  // change count as a replacement.
  if (!seenController) {
    seenController = navigator.serviceWorker.controller
    reportInfo({ message: 'SW controller attached on first load — no reload required', source })
    return
  }
  if (canReloadUnseen()) {
    reloadAfterControllerChange('controllerchange-hidden')
    return
  }
  // Also reached by a hidden page that still has work to lose.
  isReloadDeferred = true
  reportInfo({
    message: 'New SW is active but tab is visible — deferring reload to next visibility change',
    source,
  })
}

function handleVisibilityChange(): void {
  // The event fires on hiding and on showing, so the reload may come at either. While work would
  // be lost, the flag stays set and the event serves for a check instead.
  if (isReloadDeferred && !isBeingEdited()) {
    isReloadDeferred = false
    reloadAfterControllerChange('deferred')
    return
  }
  void checkForWorkerUpdate('visibilitychange')
}

/** Keeps the page in step with the service worker, for the life of the page. */
export function startUpdateOrchestrator(): void {
  if (hasStarted || typeof window === 'undefined' || !navigator.serviceWorker) return
  hasStarted = true
  // Taken before listening, because `handleControllerChange` tells a first worker from a
  // replacement by it.
  seenController = navigator.serviceWorker.controller
  navigator.serviceWorker.addEventListener('controllerchange', handleControllerChange)
  document.addEventListener('visibilitychange', handleVisibilityChange)
  window.addEventListener('online', () => void checkForWorkerUpdate('online'))
  window.addEventListener('blur', () => void checkForWorkerUpdate('blur'))
  setInterval(() => void checkForWorkerUpdate('interval'), checkInterval)
  void checkForWorkerUpdate('bootstrap')
}

/** Offers a waiting update. Answers how to stop. */
export function installUpdateToast(): () => void {
  let shown = ''
  return eventBus.subscribe('sw:update-available', ({ accept }) => {
    if (typeof accept !== 'function') return
    // Each offer brings its own `accept`, so the old toast goes and the button left on screen
    // belongs to the latest one.
    dismissToast(shown) // A tab that stays open for weeks hears of many versions.
    shown = showToast({
      title: translate('sw.updateAvailable', 'New version available'),
      message: translate(
        'sw.updateAvailableMessage',
        'A newer version of Kelvora is ready. Reload to use it now.',
      ),
      type: 'info',
      persist: true,
      action: { label: translate('sw.reloadNow', 'Reload now'), onClick: accept },
    })
  })
}
