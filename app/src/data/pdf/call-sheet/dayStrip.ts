/*
 * Draws one shooting day as a small SVG scale. Times become minutes since midnight, and those
 * before the crew call move to the next day; from them comes a window of whole two-hour steps. One
 * function, x, maps minutes to units for daylight, ticks and marks alike, so they stay aligned.
 * Labels are placed last, once the marks have their positions.
 */
import { minutesBetween, readTime, timeText } from '@common/wallTime'
import { escapeHtml } from '@/shared/utils/escapeHtml'

/**
 * The viewBox adds 4 units on either side, so marks and figures at the ends are not cut off.
 */
const width = 250
const day = 1440

interface DayTimes {
  crewCall: string
  lunch: string
  wrap: string
  sunrise: string
  sunset: string
  polar?: 'day' | 'night' | null
}

interface Labels {
  crewCall: string
  lunch: string
  wrap: string
}

/** The day as a scale: daylight, call, lunch and wrap. Null without a readable crew call. */
export function dayStripSvg(times: DayTimes, labels: Labels): string | null {
  const call = readTime(times.crewCall, { nextDay: true })
  if (call === null) return null
  /** Whatever is earlier than the call belongs to the night that follows. */
  const after = (text: string) => {
    const time = readTime(text, { nextDay: true })
    if (time === null) return null
    // With a call at 14:00, a wrap at 01:30 becomes 90 + 1440 = 1530 and lands to the right of the
    // call.
    if (time < call) return time + day
    return time
  }
  const lunch = after(times.lunch)
  const wrap = after(times.wrap)
  // A call at 09:00 is minute 540; less 150 and rounded down to a multiple of 120 that gives 360,
  // so the scale begins at 06:00. It never begins before midnight.
  const first = Math.max(0, Math.floor((call - 150) / 120) * 120)
  // The scale spans at least 14 hours and leaves 45 minutes or more after the wrap, or after lunch
  // or the call while the wrap is open.
  const last = Math.max(first + 840, Math.ceil(((wrap ?? lunch ?? call) + 45) / 120) * 120)
  const x = (time: number) => Number((((time - first) / (last - first)) * width).toFixed(1))

  const marks = [
    { time: call, label: labels.crewCall },
    ...(lunch === null ? [] : [{ time: lunch, label: labels.lunch }]),
    ...(wrap === null ? [] : [{ time: wrap, label: labels.wrap }]),
  ]
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="-4 0 258 40" font-family="Ubuntu">${[
    ...daylight(times, first, last).map(
      ([from, to]) =>
        `<rect x="${x(from)}" y="22" width="${(x(to) - x(from)).toFixed(1)}" height="9" fill="#fde68a"/>`,
    ),
    ticks(first, last, x),
    ...placeLabels(marks.map((mark) => ({ ...mark, x: x(mark.time) }))).map(
      (mark) =>
        `<path d="M${mark.x} 15V33" stroke="#0f172a" stroke-width="1.6"/>` +
        `<text x="${mark.left}" y="12" font-size="10" font-weight="bold" fill="#0f172a">${mark.text}</text>` +
        `<text x="${mark.left + timeWidth + 2}" y="12" font-size="6.5" fill="#64748b">${escapeHtml(mark.label)}</text>`,
    ),
  ].join('')}</svg>`
}

/**
 * The times of daylight from the day before to the next: a night shoot sees the sun twice, and in the north it sets after
 * midnight.
 */
function daylight({ sunrise, sunset, polar }: DayTimes, first: number, last: number): [number, number][] {
  if (polar === 'day') return [[first, last]]
  const up = readTime(sunrise)
  const down = readTime(sunset)
  if (up === null || down === null) return []
  const length = minutesBetween(up, down)
  // The sunrises of three days are tried; each stretch is cut to the window, and those wholly
  // outside end before they begin and are dropped.
  return [-day, 0, day]
    .map((offset) => up + offset)
    .map((rise): [number, number] => [Math.max(rise, first), Math.min(rise + length, last)])
    .filter(([from, to]) => to > from)
}

function ticks(first: number, last: number, x: (time: number) => number): string {
  const parts = [`<path d="M0 31H${width}" stroke="#475569" stroke-width=".6"/>`]
  // Beyond 20 hours the figures stand four hours apart instead of two.
  const step = last - first > 1200 ? 240 : 120
  for (let time = first; time <= last; time += 30) {
    const top = time % 120 === 0 ? 23.5 : time % 60 === 0 ? 26.5 : 28.5
    const isHour = time % 60 === 0
    parts.push(
      `<path d="M${x(time)} ${top}V31" stroke="${isHour ? '#475569' : '#94a3b8'}" stroke-width="${isHour ? 0.6 : 0.5}"/>`,
    )
    if (time % step === 0) {
      parts.push(
        `<text x="${x(time)}" y="38.5" text-anchor="middle" font-size="6.5" fill="#64748b">${(time / 60) % 24}</text>`,
      )
    }
  }
  return parts.join('')
}

const timeWidth = 27
/**
 * An estimate by character count, since no font is measured here: "Wrap" takes 27 + 2 + 4 × 3.9 =
 * 44.6 units.
 */
const labelWidth = (label: string) => timeWidth + 2 + label.length * 3.9

/** Each label stands over its mark, as far as its neighbours leave room. */
function placeLabels(marks: readonly { time: number; label: string; x: number }[]) {
  const sorted = marks.toSorted((a, b) => a.time - b.time)
  let free = -4
  const placed = sorted.map((mark) => {
    const left = Math.max(free, mark.x - timeWidth / 2)
    free = left + labelWidth(mark.label) + 6
    return { ...mark, left, text: timeText(mark.time, { clock: true }) }
  })
  // The second pass runs from the right edge and pushes labels back to the left. toReversed copies
  // the array but not the marks in it, so setting left here changes placed as well.
  let end = width + 4
  for (const mark of placed.toReversed()) {
    mark.left = Number(Math.min(mark.left, end - labelWidth(mark.label)).toFixed(1))
    end = mark.left - 6
  }
  return placed
}
