import { dayNumber, toDay } from '@common/wallTime'
import { monthFrom } from '@/shared/utils/calendarDays'
import { toIsoDay } from '@/shared/utils/dates'

export interface DayLimits {
  /** The first and the last day that may be chosen, "YYYY-MM-DD". */
  min?: string | undefined
  max?: string | undefined
}

interface DayReading {
  /** "YYYY-MM-DD"; null for a day that its month does not have. */
  day: string | null
  /** Nothing can follow that would make another day of it. */
  isWhole: boolean
  /** The first day of the month that is meant, as its number since 1970. */
  month: number
}

const words: Readonly<Record<string, number>> = {
  yesterday: -1,
  gestern: -1,
  today: 0,
  heute: 0,
  tomorrow: 1,
  morgen: 1,
}

const forms = [
  /^(?<year>\d{4})-(?<month>\d\d)-(?<day>\d\d)(?!\d)/,
  /^(?<day>\d{1,2})[. -] *(?<month>\d{1,2})(?:[. -] *(?<year>\d{4}|\d\d)?)?$/,
  /^(?<month>\d{1,2})\/(?<day>\d{1,2})(?:\/(?<year>\d{4}|\d\d)?)?$/,
  /^(?<day>\d\d)(?<month>\d\d)(?<year>\d{4}|\d\d)?$/,
]

/** Two digits mean a year of this century, until twenty years from now. */
function wholeYear(year: string, today: string): number {
  if (year.length === 4) return Number(year)
  const ofThisCentury = 2000 + Number(year)
  return ofThisCentury <= Number(today.slice(0, 4)) + 20 ? ofThisCentury : ofThisCentury - 100
}

/**
 * Reads a day as people type it: "14.12", "1412", "14.12.26", "+3" from today, "tomorrow", and "2026-12-14" as pasted.
 * Between strokes the month comes first, unless `isDayFirst`. Without a year it is the one nearest to a given day, within the limits. Null for what is no day yet.
 */
export function readDay(
  text: string,
  { near, min, max, isDayFirst = false }: DayLimits & { near?: string; isDayFirst?: boolean } = {},
  today = toIsoDay(),
): DayReading | null {
  const typed = text
    .trim()
    .toLowerCase()
    .replace(/^\p{L}+[.,]? +/u, '') // "Mon 14.12.2026", as the field writes it
    .replace('−', '-')
  const distance = words[typed] ?? (/^[+-]\d{1,3}$/.test(typed) ? Number(typed) : null)
  if (distance !== null) {
    const day = dayNumber(today) + distance
    return { day: toDay(day), isWhole: false, month: monthFrom(day) }
  }
  const groups = forms.map((form) => form.exec(typed)?.groups).find(Boolean)
  if (!groups) return null
  let month = Number(groups.month)
  let date = Number(groups.day)
  if (typed.includes('/') && (month > 12 || (isDayFirst && date <= 12))) [month, date] = [date, month]
  if (month < 1 || month > 12 || date < 1) return null

  const monthOf = (year: number) => dayNumber(`${year}-${String(month).padStart(2, '0')}-01`)
  const lengthOf = (first: number) => monthFrom(first, 1) - first
  const dayOf = (first: number) => (date <= lengthOf(first) ? toDay(first + date - 1) : null)
  if (groups.year) {
    const year = wholeYear(groups.year, today)
    if (year < 1900) return null
    return { day: dayOf(monthOf(year)), isWhole: groups.year.length === 4, month: monthOf(year) }
  }
  const goal = near || min || max || today
  const years = [0, -1, 1].map((step) => Number(goal.slice(0, 4)) + step)
  const nearest = years
    .flatMap((year) => dayOf(monthOf(year)) ?? [])
    .filter((day) => (!min || day >= min) && (!max || day <= max))
    .sort((a, b) => Math.abs(dayNumber(a) - dayNumber(goal)) - Math.abs(dayNumber(b) - dayNumber(goal)))[0]
  const first = monthOf(Number((nearest ?? goal).slice(0, 4)))
  return { day: nearest ?? dayOf(first), isWhole: false, month: first }
}
