/** The parts of a project's schedule. */
export const scheduleTypes = ['prep', 'shooting', 'return', 'travel'] as const
export type ScheduleType = (typeof scheduleTypes)[number]

/** What happens to owned gear. */
export const gearEventTypes = [
  'rental_out',
  'rental_in',
  'maintenance',
  'purchase',
  'repair',
  'project_use',
] as const
export type GearEventType = (typeof gearEventTypes)[number]

export const isScheduleType = (type: string): type is ScheduleType =>
  (scheduleTypes as readonly string[]).includes(type)
export const isGearEventType = (type: string): type is GearEventType =>
  (gearEventTypes as readonly string[]).includes(type)
