import { getSetting, setSetting } from './settings'

const settingKey = 'lastLocalSave'

/** When the data was last written to this device, as milliseconds since 1970; null when never. */
export function getLocalSaveTime(): number | null {
  const time = new Date(getSetting<string>(settingKey, '')).getTime()
  return Number.isNaN(time) ? null : time
}

export const noteLocalSave = (isoTime: string): boolean => setSetting(settingKey, isoTime)
