import { getSetting, setSetting } from '@/shared/services/settings'
import { isNumber, isRecord } from '@/shared/utils/plain'
import { typeConfig } from './notificationConfig'

/** Takes over how a person wants to be told, from another device too; what makes no sense leaves all as it was. */
export function applyRemoteNotificationPrefs(prefs: unknown): void {
  if (!isRecord(prefs)) return
  const { duration, sound, noiseLevel, muted } = prefs
  if (isNumber(duration) && duration > 0) setSetting('notifications_duration_ms', duration)
  if (typeof sound === 'boolean') setSetting('notifications_sound_enabled', sound)
  if (isNumber(noiseLevel)) setSetting('notifications_noise_level', Math.min(Math.max(noiseLevel, 0), 2))
  if (Array.isArray(muted)) setSetting('notifications_muted', muted)
}

/** Muted kinds fill the list, but neither ring nor count as unread. */
export function isMuted(type: string): boolean {
  const muted = getSetting<unknown>('notifications_muted', [])
  return Array.isArray(muted) && muted.includes(typeConfig(type).category)
}

export const isSoundOn = (): boolean => getSetting<boolean>('notifications_sound_enabled', true)
