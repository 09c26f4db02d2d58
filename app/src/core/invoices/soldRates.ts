import { dayRateOfTimesheet, isOneSum, isOrdered, isThen, orderedLines, soldDays } from '@/data/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { currencyOf, lumpSumOn, rateOn } from '@/data/time-tracking'
import { type BillingRecords, sheetOf } from './billedParts'

/** What an order charges for a day of the person whose timesheet this is, and how long that day is. */
function soldRateOf(sheet: TimesheetProject, quote: Quote, records: BillingRecords) {
  const sheets = [...records.sheets.keys()]
  for (const line of orderedLines(quote)) {
    const { sourceRef } = line
    const crew = quote.crewLines?.find(({ id }) => sourceRef?.kind === 'crew' && id === sourceRef.id)
    if (!crew || sheetOf(quote, crew.id, sheets, records)?.id !== sheet.id) continue
    // One sum for all days doesn't say how many they are.
    const dayRate = isOneSum(line) ? crew.dayRate : soldDays(line, crew).dayRate
    return dayRate ? [{ quote, dayRate, hours: crew.baseHours || 10, isMe: crew.isMe }] : []
  }
  return []
}

/**
 * How many times their pay a customer is charged for somebody, as an order has it: what comes on top of it costs as much
 * more. It is 1 where nobody has ordered their work.
 */
export function soldFactors(sheet: TimesheetProject, records: BillingRecords): (date: string) => number {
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
    if (!order || lumpSumOn(sheet, date)) return 1
    const { dayRate: paid } = dayRateOfTimesheet({
      id,
      rate: { ...rate, ...rateOn(sheet, date) },
      conditions: { standardDailyHours: order.hours },
    })
    if (!(paid > 0)) return 1
    const factor = order.dayRate / paid
    // Whoever writes more for their own work has agreed on that with their customer since.
    return order.isMe ? Math.max(1, factor) : factor
  }
}
