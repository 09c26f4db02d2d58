import { syncEngine } from '@/data/sync'
import { reportInfo, reportWarn } from '@/shared/services/logger'
import { loadPlugin } from '@/shared/services/native'
import { createListenerSlot, type ListenerHandle } from './pluginListener'

interface AppPlugin {
  addListener: (
    event: 'appStateChange',
    listener: (state: { isActive: boolean }) => void,
  ) => Promise<ListenerHandle>
}

const source = 'lifecycleService'
const slot = createListenerSlot()

function handleChange({ isActive }: { isActive: boolean }) {
  reportInfo({ message: 'Native App State Changed', source, context: { isActive } })
  if (isActive) return
  reportInfo({ message: 'Flushing sync queue on app background', source })
  syncEngine
    .flushNow()
    .catch((error: unknown) => reportWarn({ message: 'Failed to flush sync on background', error, source }))
}

/** Sends what waits before the phone puts the application to sleep. */
export const lifecycleService = {
  async initialise(): Promise<() => void> {
    try {
      const app = await loadPlugin<AppPlugin>('App')
      await slot.replace(() => app?.addListener('appStateChange', handleChange))
    } catch (error) {
      reportWarn({ message: 'Failed to initialize lifecycle listeners', error, source })
    }
    return () => void slot.clear()
  },
}
