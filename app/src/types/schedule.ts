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
  /** Shooting days that have no date, each with the one that it had: "14 2026-02-19". */
  _waiting?: readonly string[]
}
