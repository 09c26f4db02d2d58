import { reportWarn } from '@/shared/services/logger'
import { loadPlugin } from '@/shared/services/native'

interface KeyboardPlugin {
  setResizeMode: (options: { mode: 'body' }) => Promise<void>
  setAccessoryBarVisible: (options: { isVisible: boolean }) => Promise<void>
  show: () => Promise<void>
  hide: () => Promise<void>
}

const load = () => loadPlugin<KeyboardPlugin>('Keyboard')

/** The phone's keyboard; nothing in a browser. */
export const keyboardService = {
  async initKeyboard(): Promise<void> {
    try {
      const keyboard = await load()
      await keyboard?.setResizeMode({ mode: 'body' })
      await keyboard?.setAccessoryBarVisible({ isVisible: true })
    } catch (error) {
      reportWarn({ message: 'Failed to initialize keyboard natively', error, source: 'keyboardService' })
    }
  },
  // A keyboard that stays as it is stands in nobody's way.
  show: async (): Promise<void> => (await load())?.show().catch(() => {}),
  hide: async (): Promise<void> => (await load())?.hide().catch(() => {}),
}
