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
}
