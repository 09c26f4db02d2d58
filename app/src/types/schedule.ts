/** Calendar dates are "YYYY-MM-DD"; an empty `end` means one day. */
export interface SchedulePeriod {
  id?: string
  start: string
  end: string
  locationId?: string
}

export interface ShootSchedule {
  prepPeriods: SchedulePeriod[]
  shootingPeriods: SchedulePeriod[]
  returnDays: SchedulePeriod[]
  /** Shooting days that came to a date which another period has, as "1 p": the second one of the period p. */
  _guests?: readonly string[]
}
