import { readTime } from '@common/wallTime'
import type { TimeEntry } from '@/data/records/timeEntries'
import { spanMinutes } from '@/data/time-tracking'

/** The hours that the rows of a list are drawn against, in minutes since midnight; the end is in the next night. */
export interface Axis {
  from: number
  to: number
}

const usual: Axis = { from: 6 * 60, to: 26 * 60 }

/** Wide enough for the earliest call and the latest wrap, in steps of two hours. */
export function axisOf(entries: readonly TimeEntry[]): Axis {
  let { from, to } = usual
  for (const { callTime, wrapTime } of entries) {
    const call = readTime(callTime)
    if (call === null) continue
    from = Math.min(from, call)
    to = Math.max(to, call + spanMinutes(callTime, wrapTime))
  }
  return { from: Math.floor(from / 120) * 120, to: Math.ceil(to / 120) * 120 }
}

/** How far from the left end a time lies, in percent. */
export const placeOn = ({ from, to }: Axis, time: number): number =>
  (Math.min(Math.max(time - from, 0), to - from) / (to - from)) * 100
