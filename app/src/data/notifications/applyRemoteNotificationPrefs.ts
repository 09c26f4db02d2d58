import type { NotificationPreferences } from '@/data/records/preference-sections/notifications'
import { getSetting, setSetting } from '@/shared/services/settings'
import { isNumber, isRecord } from '@/shared/utils/plain'
import { mutedIn, type NewsChannel } from './mutedKinds'
import { typeConfig } from './notificationConfig'

/** Takes over how a person wants to be told, from another device too; what makes no sense leaves all as it was. */
export function applyRemoteNotificationPrefs(prefs: unknown): void {
  if (!isRecord(prefs)) return
  const { duration, sound, noiseLevel, muted } = prefs
  const choices = prefs as NotificationPreferences
  if (isNumber(duration) && duration > 0) setSetting('notifications_duration_ms', duration)
  if (typeof sound === 'boolean') setSetting('notifications_sound_enabled', sound)
  if (isNumber(noiseLevel)) setSetting('notifications_noise_level', Math.min(Math.max(noiseLevel, 0), 2))
  if (Array.isArray(muted)) setSetting(keys.bell, mutedIn(choices, 'bell'))
  if (Array.isArray(muted) || Array.isArray(choices.mutedOnDevices))
    setSetting(keys.device, mutedIn(choices, 'device'))
}

const keys: Record<NewsChannel, string> = {
  bell: 'notifications_muted',
  device: 'notifications_muted_on_devices',
}

const isMutedIn = (channel: NewsChannel, type: string): boolean => {
  const muted = getSetting<unknown>(keys[channel], null) ?? getSetting<unknown>(keys.bell, [])
  return Array.isArray(muted) && muted.includes(typeConfig(type).category)
}

/** Muted kinds fill the list, but don't count as unread. */
export const isMuted = (type: string): boolean => isMutedIn('bell', type)

/** Whether a type rings on no device, also while no page is open. */
export const isMutedOnDevices = (type: string): boolean => isMutedIn('device', type)

export const isSoundOn = (): boolean => getSetting<boolean>('notifications_sound_enabled', true)
