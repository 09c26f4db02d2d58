import { roundMoney } from '@common/money'
import type { TimeEntry } from '@/data/records/timeEntries'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import {
  type ComputedEntry,
  extraFactors,
  extraLineName,
  extraLinesOf,
  type Figures,
  figuresIn,
  type PaySum,
  payFactors,
  payLineName,
  sumPay,
} from '@/data/time-tracking'
import type { Translate } from '@/i18n'
import { formatDateSpan } from '@/shared/utils/dates'
import type { BillingLine } from './sourceLines'

interface PaperWords {
  t: Translate
  locale: string
}

interface OfDay {
  entryId: string
  date: string
}

/** Quantity and price as people read them, where their product is what was earned; else the amount alone. */
function countedOr({ quantity, unit, price, amount }: PaySum, figures: Figures) {
  const units = roundMoney(quantity, 3)
  const unitPrice = roundMoney(price, 4)
  if (roundMoney(units * unitPrice) === amount) return { quantity: units, unitPrice, unit }
  const counted = { hour: `${figures.hours(quantity)} h`, km: `${figures.number(quantity)} km`, day: '' }[
    unit
  ]
  return { quantity: 1, unitPrice: amount, unit: 'flat', counted }
}

/** The days of a timesheet as an invoice names them: a line for each kind of pay and price, in its own unit. */
export function timesheetToBillingLines(
  entries: readonly ComputedEntry[],
  sheet: TimesheetProject,
  { t, locale }: PaperWords,
): BillingLine[] {
  const figures = figuresIn(locale)
  const ofDays = <Line>(linesOf: (entry: ComputedEntry) => readonly Line[]): (Line & OfDay)[] =>
    entries.flatMap((entry) =>
      linesOf(entry).map((line) => ({ ...line, entryId: entry.id, date: entry.date })),
    )
  const pay = sumPay(
    ofDays(({ payLines }) => payLines),
    (line) => {
      const name = payLineName(line, { t, figures })
      return sheet.role && (line.kind === 'dayRate' || line.kind === 'hours')
        ? `${name}, ${sheet.role}`
        : name
    },
    payFactors,
  )
  const extras = sumPay(
    ofDays((entry) => extraLinesOf(entry, sheet)),
    (line) => extraLineName(line, t),
    extraFactors,
  )
  return [...pay, ...extras]
    .filter(({ amount }) => amount)
    .map((sum) => {
      const { counted, ...figuresOfLine } = countedOr(sum, figures)
      const dates = sum.lines.map(({ date }) => date).sort()
      const details = [formatDateSpan(dates[0], dates.at(-1)), counted].filter(Boolean).join(', ')
      return {
        name: `${sum.name}\n${details}`,
        ...figuresOfLine,
        sourceRef: { kind: 'timesheet', id: sheet.id },
        timeEntryIds: [...new Set(sum.lines.map(({ entryId }) => entryId))],
      }
    })
}

interface TimesheetPickerRow {
  id: string
  description: string
  hours: number
  rate: number
  date: string
}

/** A day of a timesheet as people choose it for an invoice. */
export function timeEntryToPickerRow(
  entry: TimeEntry & Partial<Pick<ComputedEntry, 'totalEarnings'>>,
  sheet: Pick<TimesheetProject, 'name' | 'shortName' | 'rate'> | undefined,
): TimesheetPickerRow {
  const { id, date, notes, totalEarnings = 0 } = entry
  const hours = entry.netHours ?? entry.grossHours ?? 0
  const name = sheet?.shortName || sheet?.name
  const { amount, type } = sheet?.rate ?? {}
  const isOfDays = type === 'daily' || type === 'weekly'
  return {
    id,
    hours,
    date,
    description: notes?.trim() || [name, date].filter(Boolean).join(' — '),
    rate: isOfDays
      ? hours
        ? totalEarnings / hours
        : totalEarnings
      : typeof amount === 'number'
        ? amount
        : 0,
  }
}
