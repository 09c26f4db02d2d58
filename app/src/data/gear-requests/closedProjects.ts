import { getSetting, setSetting } from '@/shared/services/settings'

const settingKey = 'gear_requests_closed'

/** Projects of others that are closed to this person: what was borrowed for them is still kept. */
export const readClosed = (): readonly string[] => getSetting<string[]>(settingKey, [])

export function noteClosed(projectId: string): void {
  setSetting(settingKey, [...new Set([...readClosed().slice(-50), projectId])])
}
