import type { OpenRecord } from './record'

/** Calendar dates are "YYYY-MM-DD"; an empty `end` means one day. */
export interface SchedulePeriod extends OpenRecord {
  id?: string
  start: string
  end: string
  locationId?: string
}

export interface ShootSchedule extends OpenRecord {
  prepPeriods: SchedulePeriod[]
  shootingPeriods: SchedulePeriod[]
  returnDays: SchedulePeriod[]
}
