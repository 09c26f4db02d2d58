/** Kinds of days of a timesheet, in the order in which they are offered. */
export const dayTypes = [
  'SHOOT',
  'PREP',
  'RETURN',
  'ADDITIONAL',
  'TRAVEL',
  'TRAVEL_ONLY',
  'OFF',
  'AZV',
  'COMPENSATORY',
  'VACATION',
  'SICK',
] as const

export type DayType = (typeof dayTypes)[number]

const daysOfWork: readonly unknown[] = ['SHOOT', 'PREP', 'RETURN', 'ADDITIONAL']
const daysWithoutWork: readonly unknown[] = ['SICK', 'VACATION', 'AZV', 'COMPENSATORY']

export const isTravelDay = (type: unknown): boolean => type === 'TRAVEL' || type === 'TRAVEL_ONLY'
/** Days whose hours count as work. One without a type is one of them. */
export const isDayOfWork = (type: unknown): boolean => !type || daysOfWork.includes(type)
/** Whether the day counts among the work days of a summary: travel and days off on location do. */
export const countsAsWorkDay = (type: unknown): boolean => !daysWithoutWork.includes(type)
/** The work days of a summary, on screen as on paper. */
export const countWorkDays = (entries: readonly { date: string; dayType?: string }[]): number =>
  new Set(entries.filter(({ dayType }) => countsAsWorkDay(dayType)).map(({ date }) => date)).size
/** Days on which people note when they began and ended. */
export const hasTimes = (type: unknown): boolean => isDayOfWork(type) || isTravelDay(type)
