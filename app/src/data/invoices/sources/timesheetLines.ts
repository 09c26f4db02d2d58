import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { dayNumber } from '@common/wallTime'
import type { BilledPayLine } from '@/data/records/invoices'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import {
  type ComputedEntry,
  computeEntryEarnings,
  type ExtraLine,
  extraFactors,
  extraLineName,
  extraLinesOf,
  type Figures,
  figuresIn,
  type HourTerms,
  isExtraLine,
  isPayOfDay,
  type PayLine,
  type PaySum,
  payFactors,
  payLineName,
  splitPay,
  sumPay,
  weekBasisOf,
} from '@/data/time-tracking'
import { weekOf } from '@/shared/utils/calendarDays'
import { periodForCustomer } from '@/shared/utils/paperDates'
import { asPaid, type ChargedLine, type ChargedRate, chargedWork } from './chargedWork'
import { type OpenDay, openLines } from './openLines'
import { unpaidOf } from './owedWork'
import type { BillingLine, PaperWords } from './sourceLines'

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

/** Of work that was billed at other prices one sum: its lines would ask for hours that were paid. */
function differenceOf(left: readonly (PayLine | ExtraLine)[], taken: number): (PayLine | ExtraLine)[] | null {
  const extras = left.filter(isExtraLine)
  const work = left.filter((line) => !isExtraLine(line))
  const amount = roundMoney(work.reduce((sum, line) => sum + line.amount, -taken))
  return amount > 0 ? [{ kind: 'difference', amount }, ...extras] : null
}

/** What of a day is still to be billed, line by line, at the customer's price. Without `left` that is all of it. */
export function openLinesOfDay(
  entry: ComputedEntry,
  sheet: TimesheetProject,
  left?: OpenDay & { terms?: HourTerms | undefined },
  rate: ChargedRate = asPaid,
): { work: ChargedLine[]; extras: ExtraLine[] } {
  const pay = splitPay(entry, left?.terms ?? rate.terms)
  const all = [...pay.within, ...pay.others, ...extraLinesOf(entry, sheet)]
  const lines = left ? openLines<PayLine | ExtraLine>(all, left, differenceOf) : all
  const work = lines.filter((line): line is PayLine => !isExtraLine(line))
  return {
    work: chargedWork(work, pay, rate),
    extras: lines.filter(isExtraLine),
  }
}

type KnownDay = ReturnType<typeof openLinesOfDay> & {
  ofDay: number
  basis: string
  /** What the customer owes beyond that, where an order says it. */
  unpaid?: number
}

type BilledLine = OfDay & BilledPayLine & { pays?: readonly BilledPayLine[] }

const asBilled = ({ kind, amount, hours, from, isUnpaid }: BilledPayLine): BilledPayLine => ({
  ...(kind && { kind }),
  amount,
  ...(hours !== undefined && { hours }),
  ...(from !== undefined && { from }),
  ...(isUnpaid && { isUnpaid }),
})

interface WhatIsLeft {
  /** All paid days of the timesheet: what one pays rests on those of its week. */
  days?: readonly ComputedEntry[]
  /** Says of each day what is left of it, and what it counts for as a whole. */
  leftOf?: (entry: ComputedEntry) => OpenDay & { worth: number; terms?: HourTerms | undefined }
  /** What the customer is charged for the work of a day. */
  rateOn?: (date: string) => ChargedRate
}

/** The days of a timesheet as an invoice names them: a line for each kind of pay and price, in its own unit. */
export function timesheetToBillingLines(
  entries: readonly ComputedEntry[],
  sheet: TimesheetProject,
  { t, locale }: PaperWords,
  { days = entries, leftOf, rateOn = () => asPaid }: WhatIsLeft = {},
): BillingLine[] {
  const figures = figuresIn(locale)
  const known = new Map<string, KnownDay>(
    entries.map((entry) => {
      const left = leftOf?.(entry)
      const rate = rateOn(entry.date)
      const unpaid = unpaidOf(entry.payLines)
      const ofDay = roundMoney((left?.worth ?? computeEntryEarnings(entry, sheet)) - unpaid)
      const basis = weekBasisOf(days, weekOf(dayNumber(entry.date)))
      const lines = openLinesOfDay(entry, sheet, left, rate)
      return [entry.id, { ...lines, ofDay, basis, ...(rate.terms && { unpaid }) }]
    }),
  )
  const ofDays = <Line>(linesOf: (entry: ComputedEntry) => readonly Line[]): (Line & OfDay)[] =>
    entries.flatMap((entry) =>
      linesOf(entry).map((line) => ({ ...line, entryId: entry.id, date: entry.date })),
    )
  const pay = sumPay(
    ofDays(({ id }) => known.get(id)?.work ?? []),
    (line) => {
      const name = payLineName(line, { t, figures })
      return sheet.role && (line.kind === 'dayRate' || line.kind === 'hours')
        ? `${name}, ${sheet.role}`
        : name
    },
    payFactors,
  )
  const extras = sumPay(
    ofDays<ExtraLine>(({ id }) => known.get(id)?.extras ?? []),
    (line) => extraLineName(line, t),
    extraFactors,
  )
  return [...pay, ...extras]
    .filter(({ amount }) => amount)
    .map((sum) => {
      const { counted, ...figuresOfLine } = countedOr(sum, figures)
      const dates = sum.lines.map(({ date }) => date).sort()
      const details = [periodForCustomer(dates[0], dates.at(-1), locale), counted].filter(Boolean).join(', ')
      const paid: readonly BilledLine[] = sum.lines
      const byDay = groupBy(paid, ({ entryId }) => entryId)
      const isOnTop = sum.lines.every((line) => !isExtraLine(line) && !isPayOfDay(line))
      return {
        name: `${sum.name}\n${details}`,
        ...figuresOfLine,
        sourceRef: { kind: 'timesheet', id: sheet.id },
        timeEntryIds: [...byDay.keys()],
        timeEntryPay: [...byDay].map(([id, lines]) => {
          const { ofDay = 0, basis = '', unpaid } = known.get(id) ?? {}
          const payLines = lines.flatMap((line) => line.pays ?? line).map(asBilled)
          const beyond = unpaidOf(payLines)
          return {
            amount: roundMoney(payLines.reduce((all, { amount }) => all + amount, -beyond)),
            ofDay,
            basis,
            payLines,
            ...(isOnTop && { isOnTop }),
            ...(unpaid !== undefined && { beyondPay: { amount: beyond, ofDay: unpaid } }),
          }
        }),
      }
    })
}
