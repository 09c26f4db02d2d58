import { readTime, timeText } from '@common/wallTime'
import type { Agreement } from '@/data/records/customAgreements'
import type { TimeEntry } from '@/data/records/timeEntries'
import type { TimesheetConditions } from '@/data/records/timesheetProjects'
import { breakSegments, spanMinutes } from './breaks'
import type { DayHours } from './measureDay'
import { nightMinutesOverlap, nightOvertimeHours, pickNightWindow } from './surchargeEngine'

/** The hours of a day that were worked in the night, and those of them that are overtime. */
export function nightHoursOf(
  entry: TimeEntry,
  { net, breakMinutes, overtime, clockMinutes = 0 }: DayHours,
  conditions: TimesheetConditions,
  agreement: Agreement,
): { night: number; nightOvertime: number } {
  const { callTime, wrapTime } = entry
  const { nightWindow, seasonalNightWindows, standardDailyHours } = agreement
  const window = conditions.nightWindow ?? pickNightWindow(nightWindow, seasonalNightWindows, entry.date)
  const call = readTime(callTime) ?? 0
  const clock = (offset: number) => timeText(call + offset, { clock: true })
  let free = 0
  let end = 0
  let timed = 0
  for (const segment of breakSegments(entry, callTime, spanMinutes(callTime, wrapTime))) {
    const start = Math.max(end, segment.startOff)
    end = Math.max(end, segment.endOff)
    timed += end - start
    if (end > start) free += nightMinutesOverlap(clock(start), clock(end), window)
  }
  // The hour from two to three comes twice, or never. Who had a break by then didn't work it.
  const inBreaks = timed && typeof entry.pauseMinutes !== 'number' ? breakMinutes - timed : 0
  const changed = ((clockMinutes - inBreaks) / 60) * nightMinutesOverlap('02:00', '03:00', window)
  const shown = nightMinutesOverlap(callTime, wrapTime, window) + changed
  const night = Math.min(net, Math.max(0, shown - free))
  const late = nightOvertimeHours(callTime, wrapTime, window, standardDailyHours, breakMinutes, overtime)
  return { night, nightOvertime: Math.min(night, Math.max(0, late + changed), overtime) }
}
