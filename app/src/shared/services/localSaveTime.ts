import { getSetting, setSetting } from './settings'

const settingKey = 'lastLocalSave'

/** When the data was last written to this device, as milliseconds since 1970; null when never. */
export const getLocalSaveTime = (): number | null => {
  const time = getSetting<unknown>(settingKey, null)
  return typeof time === 'number' && time > 0 ? time : null
}

export const noteLocalSave = (time: number): boolean => setSetting(settingKey, time)
