import { readTime } from '@common/wallTime'
import { breakSegments, type ComputedEntry, isTravelDay, spanMinutes } from '@/data/time-tracking'
import { classNames } from '@/shared/utils/classNames'
import { type Axis, placeOn } from './axis'

interface Piece {
  start: number
  end: number
  isOvertime?: boolean
}

/** The stretches of work in minutes after the call. A break without a time is drawn in the middle. */
function piecesOf(entry: ComputedEntry): Piece[] {
  const span = spanMinutes(entry.callTime, entry.wrapTime)
  const { breakMinutes, overtimeHours } = entry
  const timed = typeof entry.pauseMinutes === 'number' ? [] : breakSegments(entry, entry.callTime, span)
  const middle = Math.round((span - breakMinutes) / 2)
  const untimed = breakMinutes ? [{ startOff: middle, endOff: middle + breakMinutes }] : []
  const pieces: Piece[] = []
  let start = 0
  for (const { startOff, endOff } of timed.length ? timed : untimed) {
    if (startOff > start) pieces.push({ start, end: startOff })
    start = Math.max(start, endOff)
  }
  const overtime = Math.max(start, span - overtimeHours * 60)
  if (overtime > start) pieces.push({ start, end: overtime })
  if (span > overtime) pieces.push({ start: overtime, end: span, isOvertime: true })
  return pieces
}

/** A working day drawn to scale, so that a long one looks long. */
export function DayBars({ entry, axis }: { entry: ComputedEntry; axis: Axis }) {
  const call = readTime(entry.callTime)
  if (call === null) return null
  const isTravel = isTravelDay(entry.dayType)
  return piecesOf(entry).map(({ start, end, isOvertime }) => {
    const left = placeOn(axis, call + start)
    return (
      <i
        key={start}
        className={classNames(isTravel ? 'travel' : isOvertime && 'overtime')}
        style={{ left: `${left}%`, width: `${placeOn(axis, call + end) - left}%` }}
      />
    )
  })
}
