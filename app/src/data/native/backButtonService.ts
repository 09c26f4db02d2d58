import { reportWarn } from '@/shared/services/logger'
import { loadPlugin } from '@/shared/services/native'
import { createListenerSlot, type ListenerHandle } from './pluginListener'

interface AppPlugin {
  addListener: (event: 'backButton', listener: () => void) => Promise<ListenerHandle>
  exitApp: () => Promise<void>
}

const slot = createListenerSlot()

/** The phone's own button for going back. */
export const backButtonService = {
  /** `handle` answers whether it did something; otherwise the application is left. */
  async initialise(handle: () => boolean): Promise<() => void> {
    try {
      const app = await loadPlugin<AppPlugin>('App')
      await slot.replace(() => app?.addListener('backButton', () => void (handle() || app.exitApp())))
    } catch (error) {
      reportWarn({
        message: 'Failed to initialize back button listener',
        error,
        source: 'backButtonService',
      })
    }
    return () => void slot.clear()
  },
}
