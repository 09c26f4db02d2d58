import { getSetting, setSetting } from '@/shared/services/settings'

const setting = 'expenses.unratedTrips'

/** Ids of trips that were booked here before anybody knew whose per diems count at their places. */
export const readUnratedTrips = (): readonly string[] => getSetting<string[]>(setting, [])

export const keepUnratedTrips = (ids: readonly string[]): boolean =>
  setSetting(setting, ids.length ? ids : null)
