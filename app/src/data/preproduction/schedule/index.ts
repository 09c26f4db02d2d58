export { castOfShots, isShot, type ScheduledScene, scenesOfDay, unassigned } from './dayPlan'
export { type TimedShot, withEstimates } from './estimatedTimes'
export { followersOf, type SceneLookup, sceneLookupOf, shotMinutes, skippedIds } from './scheduleDayCalcs'
export {
  beginOf,
  buildDayTimeline,
  checkLunchAndOvertime,
  computeDepartmentCallTimes,
  computeScheduleDrift,
  computeScheduleTotals,
  type DayTimeline,
  type DepartmentCallTimes,
  findCastUnavailability,
  findSceneChanges,
  getDayTimeline,
  mapShootDaysToLocations,
  type ScheduleDrift,
  type TimelineEntry,
  usualCallTime,
} from './scheduleHelpers'
