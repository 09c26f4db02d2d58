import { groupBy } from '@common/groupBy'
import { asPaid, type ChargedRate, withOwedWork } from '@/data/invoices'
import {
  crewTerms,
  dayRateOfTimesheet,
  isOneSum,
  isOrdered,
  isThen,
  orderedLines,
  soldDays,
} from '@/data/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { currencyOf, lumpSumOn, rateOn } from '@/data/time-tracking'
import { type BillingRecords, sheetOf } from './billedParts'

type OrderRecords = Pick<BillingRecords, 'quotes' | 'sheets' | 'projectOf'>

/** What an order charges for a day of the person whose timesheet this is, and for its hours. */
function soldRateOf(sheet: TimesheetProject, quote: Quote, records: OrderRecords) {
  const sheets = [...records.sheets.keys()]
  for (const line of orderedLines(quote)) {
    const { sourceRef } = line
    const crew = quote.crewLines?.find(({ id }) => sourceRef?.kind === 'crew' && id === sourceRef.id)
    if (!crew || sheetOf(quote, crew.id, sheets, records)?.id !== sheet.id) continue
    // One sum for all days doesn't say how many they are.
    const dayRate = isOneSum(line) ? crew.dayRate : soldDays(line, crew).dayRate
    return dayRate ? [{ quote, dayRate, isMe: crew.isMe, terms: crewTerms(crew) }] : []
  }
  return []
}

/**
 * What a customer is charged for somebody, as an order has it: what comes on top of it costs as much more, and overtime
 * and surcharges what the terms say. Where nobody has ordered their work, that is what they are paid.
 */
export function soldRates(sheet: TimesheetProject, records: OrderRecords): (date: string) => ChargedRate {
  const { id, linkedProjectId, rate } = sheet
  const sold = records.quotes
    .filter(
      (quote) =>
        !!linkedProjectId &&
        quote.projectId === linkedProjectId &&
        isOrdered(quote) &&
        (quote.currency || 'EUR') === currencyOf(sheet),
    )
    .toSorted((one, other) => (other.acceptedAt ?? '').localeCompare(one.acceptedAt ?? ''))
    .flatMap((quote) => soldRateOf(sheet, quote, records))
  return (date) => {
    const order = sold.find(({ quote }) => isThen(quote, { leistungsdatumStart: date })) ?? sold[0]
    if (!order || lumpSumOn(sheet, date)) return asPaid
    const { terms, isMe } = order
    const agreed = rateOn(sheet, date)
    const { dayRate: paid } = dayRateOfTimesheet({
      id,
      rate: { ...rate, ...agreed },
      conditions: { standardDailyHours: terms.hours },
    })
    if (!(paid > 0)) return asPaid
    // Whoever writes more for their own work has agreed on that with their customer since.
    const dayRate = isMe ? Math.max(order.dayRate, paid) : order.dayRate
    const factor = dayRate / paid
    if (!terms.hours) return { factor, day: dayRate }
    const isAgreedSince = isMe && !!agreed.hourlyRateOverride
    const paidHour = agreed.hourlyRateOverride || paid / terms.hours
    const hour = isAgreedSince ? undefined : dayRate / terms.hours
    return { factor, day: dayRate, terms, paidHour, hour }
  }
}

/** The days of all timesheets with what their customers owe by the orders of their projects. */
export function owedDays(records: OrderRecords): BillingRecords['sheets'] {
  // Each timesheet would look through the quotes of all projects.
  const ofProject = groupBy(records.quotes, ({ projectId }) => projectId)
  return new Map(
    [...records.sheets].map(([sheet, days]) => {
      const quotes = ofProject.get(sheet.linkedProjectId ?? '') ?? []
      const rateOn = soldRates(sheet, { ...records, quotes })
      return [sheet, days.map((day) => withOwedWork(day, rateOn(day.date)))]
    }),
  )
}
