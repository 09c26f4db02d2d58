import { readTime, timeText, twoDigits } from '@common/wallTime'
export interface ParsedTime {
  h: number
  m: number
}

const clamp = (value: number, highest: number) => Math.min(highest, Math.max(0, value))
const digits = (text = '') => text.replace(/\D/g, '')

/** Hours and minutes as somebody wrote them; nothing where no digit stands. */
function readParts(text: string | null | undefined) {
  if (!text?.trim()) return null
  let hour: string
  let minute: string
  if (text.includes(':')) {
    const [before, after] = text.split(':')
    hour = digits(before)
    minute = digits(after).slice(0, 2)
  } else {
    const all = digits(text)
    const hourLength = all.length === 3 ? 1 : 2
    hour = all.slice(0, hourLength)
    minute = all.slice(hourLength, hourLength + 2)
  }
  if (!hour && !minute) return null
  return { hours: Number(hour), minutes: Number(minute) }
}

/** Reads "6:45", "645", "0645" and "6"; nothing where no digit stands. */
export function parseTime(text: string | null | undefined): ParsedTime | null {
  const parts = readParts(text)
  if (!parts) return null
  const { hours, minutes } = parts
  // 24:00 is midnight, and 27:30 half past three in the night that follows: so people write the wrap of a night shoot.
  const isNextDay = hours >= 24 && hours < 48 && minutes < 60
  return { h: isNextDay ? hours - 24 : clamp(hours, 23), m: clamp(minutes, 59) }
}

/** Whether a text names a time that no day has, such as 99:99. */
export function isImpossibleTime(text: string | null): boolean {
  const parts = readParts(text)
  return parts !== null && (parts.minutes > 59 || parts.hours > 47)
}

export const formatTime = ({ h, m }: ParsedTime): string => `${twoDigits(h)}:${twoDigits(m)}`

/** "19:30" as soon as somebody types the letter that makes it "7:30 PM". */
function withHalfOfDay(text: string): string | null {
  const [, half] = /\d\D*?([ap])/i.exec(text) ?? []
  const parts = half && readParts(text)
  const time = parts && readTime(`${parts.hours}:${twoDigits(parts.minutes)} ${half}m`)
  return typeof time === 'number' ? timeText(time) : null
}

/** What may stand in the field while somebody types; "." and "," part hours from minutes too. */
export function sanitizeTimeText(text: string): string {
  const whole = withHalfOfDay(text)
  if (whole) return whole
  const [hour = '', ...rest] = text
    .replace(/[.,;hH ]/g, ':')
    .replace(/[^\d:]/g, '')
    .split(':')
  return rest.length ? `${hour.slice(0, 2)}:${rest.join('').slice(0, 2)}` : hour.slice(0, 4)
}

export const isCompleteTime = (text: string): boolean => /^(\d{1,2}:\d{2}|\d{4})$/.test(text)

/** The time with which an empty field begins. */
export const firstTime: ParsedTime = { h: 8, m: 0 }

const dayMinutes = 24 * 60

/** Moves a time by minutes, and goes on past midnight. */
export function stepTime(text: string, minutes: number): string {
  const time = parseTime(text)
  if (!time) return formatTime(firstTime)
  const total = (((time.h * 60 + time.m + minutes) % dayMinutes) + dayMinutes) % dayMinutes
  return formatTime({ h: Math.floor(total / 60), m: total % 60 })
}
