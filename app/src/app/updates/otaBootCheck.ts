/*
 * On a native platform, applies a bundle staged earlier, looks for a newer one and looks again
 * whenever the app becomes active. The caller waits for none of this: failures end in the log.
 */
import { applyStagedUpdate, runOtaCycle } from '@/data/native'
import { reportError, reportInfo } from '@/shared/services/logger'
import { isNativePlatform, loadPlugin } from '@/shared/services/native'
import { startMountWatchdog } from '../boot/mountWatchdog'

interface AppPlugin {
  addListener: (event: 'appStateChange', listener: (state: { isActive: boolean }) => void) => Promise<unknown>
}

const source = 'useOtaBootCheck'
let hasRun = false

async function applyUpdate(): Promise<void> {
  try {
    if (await applyStagedUpdate()) reportInfo({ message: 'OTA: applied staged bundle on boot', source })
  } catch (error) {
    reportError({ message: 'OTA: applyStagedUpdate failed', error, source })
  }
  // Stands after the `try`, so the watchdog starts whether a bundle was applied, none was there or
  // applying failed.
  startMountWatchdog()
}

async function findUpdate(failureMessage: string): Promise<void> {
  try {
    const result = await runOtaCycle()
    if (result) {
      reportInfo({
        message: 'OTA: new bundle staged for next launch',
        source,
        context: { version: result.staged },
      })
    }
  } catch (error) {
    reportError({ message: failureMessage, error, source })
  }
}

async function checkWhenActive(): Promise<void> {
  const app = await loadPlugin<AppPlugin>('App')
  // Awaited so that a failed subscription rejects and reaches the `catch` in `startOtaBootCheck`.
  // Without the plugin, nothing is followed.
  await app?.addListener('appStateChange', ({ isActive }) => {
    if (isActive) void findUpdate('OTA: foreground runOtaCycle failed')
  })
}

/** In the phone shell: runs what the last launch downloaded, and looks for something newer. */
export function startOtaBootCheck(): void {
  if (hasRun || !isNativePlatform()) return
  // Set before the work begins, so a second call returns even while the first is still busy.
  hasRun = true
  void applyUpdate()
  void findUpdate('OTA: runOtaCycle failed')
  checkWhenActive().catch((error: unknown) =>
    reportError({ message: 'OTA: app state is not followed', error, source }),
  )
}
