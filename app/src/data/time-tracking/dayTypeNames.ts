/*
 * Gives each kind of day its translated name, with an English text handed along, and lets a single
 * stored type be looked up among them.
 */
import type { Translate } from '@/i18n'
import type { DayType } from './dayTypes'

/**
 * The `Record` over `DayType` makes the compiler ask for a name as soon as a kind is added.
 */
export const dayTypeNames = (t: Translate): Record<DayType, string> => ({
  SHOOT: t('timeTracking.types.shoot', 'Shoot'),
  PREP: t('timeTracking.types.prep', 'Prep'),
  RETURN: t('timeTracking.types.return', 'Return'),
  ADDITIONAL: t('timeTracking.types.additional', 'Additional'),
  TRAVEL: t('timeTracking.types.travel', 'Travel'),
  TRAVEL_ONLY: t('timeTracking.types.travelOnly', 'Travel only'),
  OFF: t('timeTracking.types.off', 'Day off'),
  AZV: t('timeTracking.types.azv', 'Earned day off'),
  COMPENSATORY: t('timeTracking.types.compensatory', 'Rest day'),
  VACATION: t('timeTracking.types.vacation', 'Vacation'),
  SICK: t('timeTracking.types.sick', 'Sick'),
})

/** Older entries may name a kind that is gone. */
export const dayTypeName = (t: Translate, type = 'SHOOT'): string =>
  (dayTypeNames(t) as Record<string, string>)[type] ?? type
