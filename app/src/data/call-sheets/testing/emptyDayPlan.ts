import type { DayPlan } from '../dayPlan'

const nothing: readonly never[] = []

/** The day of a project without a shot list. */
export const emptyDayPlan: DayPlan = {
  getScenesForDate: () => nothing,
  getRequiredCastForDate: () => nothing,
  getEpisodes: () => nothing,
  getEarlyCalls: () => nothing,
}
