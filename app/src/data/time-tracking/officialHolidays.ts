import { getSetting, setSetting } from '@/shared/services/settings'

const settingKey = 'holidays.official'
/** Years of regions that are kept: pay doesn't change offline. */
const most = 60

/** Read once: where storage is blocked, a visit knows them all the same. */
let lists: Readonly<Record<string, readonly string[]>> | undefined
const readAll = () => {
  lists ??= getSetting<Record<string, readonly string[]>>(settingKey, {})
  return lists
}
const listeners = new Set<() => void>()
let version = 0

/** The holidays of a year as the region publishes them, as far as this device has heard of them. */
export function officialHolidays(year: number, region: string): readonly string[] | undefined {
  const all = readAll()
  const key = `${year} ${region}`
  return Object.hasOwn(all, key) ? all[key] : undefined
}

export function keepOfficialHolidays(year: number, region: string, days: readonly string[]): void {
  if (officialHolidays(year, region)?.join() === days.join()) return
  const { [`${year} ${region}`]: _, ...others } = readAll()
  lists = Object.fromEntries([...Object.entries(others).slice(1 - most), [`${year} ${region}`, days]])
  setSetting(settingKey, lists)
  version++
  for (const listener of listeners) listener()
}

export function subscribeToOfficialHolidays(listener: () => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/** A number that changes once some day has become a holiday, or is none any more. */
export const officialHolidaysVersion = (): number => version
