import { isNativePlatform, loadPlugin } from '@/shared/services/native'

// Browsers get these as they are: milliseconds of vibration and pause.
export const HAPTIC_LIGHT: readonly number[] = [8]
export const HAPTIC_SUCCESS: readonly number[] = [10, 40, 20]
export const HAPTIC_WARNING: readonly number[] = [20, 60, 20]
export const HAPTIC_ERROR: readonly number[] = [40, 60, 40, 60, 40]

interface HapticsPlugin {
  impact: (options: { style: 'LIGHT' | 'MEDIUM' }) => Promise<void>
  notification: (options: { type: 'SUCCESS' | 'WARNING' | 'ERROR' }) => Promise<void>
}

const notifications = new Map<unknown, 'SUCCESS' | 'WARNING' | 'ERROR'>([
  [HAPTIC_SUCCESS, 'SUCCESS'],
  [HAPTIC_WARNING, 'WARNING'],
  [HAPTIC_ERROR, 'ERROR'],
])

/** Lets the device answer a touch. Never rejects; false means that nothing could be felt. */
export async function haptic(pattern: number | readonly number[] = 10): Promise<boolean> {
  try {
    if (!isNativePlatform()) return navigator.vibrate?.(pattern as number | number[]) ?? false
    const plugin = await loadPlugin<HapticsPlugin>('Haptics')
    if (!plugin) return false
    const type = notifications.get(pattern)
    if (type) await plugin.notification({ type })
    else await plugin.impact({ style: pattern === HAPTIC_LIGHT ? 'LIGHT' : 'MEDIUM' })
    return true
  } catch {
    return false
  }
}
