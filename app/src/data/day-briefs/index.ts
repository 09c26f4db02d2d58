// The short of another production’s call sheet, for the person who works there.

export { briefMessage } from './briefMessage'
export { computeShootDayPhase, type NowState } from './briefPhase'
export {
  buildShootDayRoutes,
  type DriveLeg,
  mapQueryOf,
  orderBriefStops,
  stopOf,
} from './briefRoutes'
export {
  type BriefWarning,
  buildBreakfastWarnings,
  buildWeatherWarnings,
  mergeShootDayWarnings,
} from './briefWarnings'
export { consumePendingBriefImport, setPendingBriefImport } from './pendingBriefImport'
export { warningText } from './warningText'

/** More stand in nobody's way to the one of today. */
export const mostBriefs = 20
