import { rejectAppliedBundle } from '@/data/native'
import { reportError } from '@/shared/services/logger'
import { reloadApp } from '@/shared/utils/reloadApp'

/** A phone that is slow and busy still mounts within this time. */
const timeout = 20_000

let hasStarted = false

const isMounted = () => document.documentElement.dataset.mounted === 'true'

/** A downloaded version that never shows its first screen would lock the user out: it is given up. */
async function giveUpBundle(): Promise<void> {
  reportError({ message: 'The application did not mount in time', source: 'mountWatchdog' })
  if (await rejectAppliedBundle()) reloadApp()
}

/** Watches over the first screen after a start with a downloaded version. Runs at most once per page. */
export function startMountWatchdog(): void {
  if (hasStarted || typeof document === 'undefined' || isMounted()) return
  hasStarted = true
  const observer = new MutationObserver(finishWhenMounted)
  const timer = setTimeout(() => {
    observer.disconnect()
    void giveUpBundle()
  }, timeout)

  function finishWhenMounted() {
    if (!isMounted()) return
    clearTimeout(timer)
    observer.disconnect()
  }

  observer.observe(document.documentElement, { attributeFilter: ['data-mounted'] })
  finishWhenMounted() // The application may have mounted just before the observation began.
}
