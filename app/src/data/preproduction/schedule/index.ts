export { castOfShots, isShot, type ScheduledScene, scenesOfDay, unassigned } from './dayPlan'
export { pageCounter, type TimedShot, withEstimates } from './estimatedTimes'
export { heedOmittedScenes } from './omittedScenes'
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
