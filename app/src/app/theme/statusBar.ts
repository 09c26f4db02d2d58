import { getPlatform, isNativePlatform, loadPlugin } from '@/shared/services/native'
import { colorToHex } from './colorToHex'

interface StatusBarPlugin {
  setBackgroundColor: (options: { color: string }) => Promise<void>
  setStyle: (options: { style: 'DARK' | 'LIGHT' }) => Promise<void>
}

/** Gives the phone's status bar the colour of the page below it. */
export async function syncStatusBar(backgroundColor: string, isDark: boolean): Promise<void> {
  if (!isNativePlatform()) return
  try {
    const plugin = await loadPlugin<StatusBarPlugin>('StatusBar')
    const color = colorToHex(backgroundColor)
    if (color && getPlatform() === 'android') await plugin?.setBackgroundColor({ color })
    await plugin?.setStyle({ style: isDark ? 'DARK' : 'LIGHT' })
  } catch {
    // The bar keeps its look; nothing else depends on it.
  }
}
