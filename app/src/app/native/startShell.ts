import {
  backButtonService,
  deepLinkService,
  interceptExternalLinks,
  keyboardService,
  lifecycleService,
} from '@/data/native'
import { shareInboxService } from '@/data/share'
import { loadPlugin } from '@/shared/services/native'
import { findRoute } from '../routes/routeTable'
import { closeTopLayer } from './closeTopLayer'
import { tellShareFailure, tellShareResult } from './shareNotices'

interface SplashScreenPlugin {
  hide: () => Promise<void>
}

/** `to` is an address of the application, or a number of steps in the history. */
type Go = (to: string | number) => void

/** The order in which the phone's back button undoes things; false leaves the application. */
function goBack(go: Go): boolean {
  if (closeTopLayer()) return true
  // The router counts its entries: the length of the history stays the same on the way back.
  if (!window.history.state?.idx) return false
  go(-1)
  return true
}

/** Everything that exists only on a phone. What fails takes nothing else with it. */
export function startShell(go: Go, signal: AbortSignal): void {
  const openPlace = (path: string) => {
    if (findRoute(new URL(path, location.origin).pathname)) go(path)
  }
  const parts: Record<string, () => unknown> = {
    splash: async () => void (await (await loadPlugin<SplashScreenPlugin>('SplashScreen'))?.hide()),
    keyboard: () => keyboardService.initKeyboard(),
    'back button': () => backButtonService.initialise(() => goBack(go)),
    lifecycle: () => lifecycleService.initialise(),
    'external links': () => interceptExternalLinks(),
    'deep links': () => deepLinkService.initialise(openPlace),
    'share inbox': () =>
      shareInboxService.initialise({ onResult: tellShareResult, onFailure: tellShareFailure }),
  }
  for (const [name, start] of Object.entries(parts)) {
    Promise.resolve()
      .then(start)
      .then(
        (stop) => {
          if (typeof stop !== 'function') return
          if (signal.aborted) stop()
          else signal.addEventListener('abort', () => stop(), { once: true })
        },
        (error: unknown) => console.error(`The phone shell: ${name}`, error),
      )
  }
}
