import { dayNumber, monthNumber, toDay } from '@common/wallTime'
import { deepClone } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'
import { computeDueDate } from './dueDate'
import { buildInvoiceRecord, type WholeInvoice, withTotals } from './invoiceRecord'
import { addMonths, addMonthsToEnd, type RecurringInvoiceSchedule } from './recurringSchedule'

/**
 * A draft for each of these days. Its ids follow from schedule and day, so that two devices make the same one. The
 * service period moves on by as many months as the invoice.
 */
export function buildRecurringInvoiceDrafts(
  schedule: RecurringInvoiceSchedule,
  cycleDates: readonly string[],
  ownerUid?: string,
): WholeInvoice[] {
  const seed = schedule.templateSeed
  if (!seed) return []
  const { invoicePayload, customerSnapshot } = seed
  const { lineItems = [], globalDiscount, skonto, customerReference, ...carried } = seed.carryFields ?? {}
  const { invoice_date: firstDate, due_date: firstDue, start_date: start, end_date: end } = invoicePayload
  return cycleDates.map((date) => {
    const id = stableId(`${schedule.id} ${date}`)
    const months = monthNumber(date) - monthNumber(firstDate || schedule.startDate)
    const span = dayNumber(firstDue) - dayNumber(firstDate)
    const draft = buildInvoiceRecord({
      ownerUid,
      ...deepClone(carried),
      customerSnapshot: deepClone(customerSnapshot),
      ...(schedule.companyId && { companyId: schedule.companyId }),
      recurringScheduleId: schedule.id,
      recurringCycleDate: date,
      invoicePayload: {
        ...invoicePayload,
        invoice_date: date,
        due_date: computeDueDate({
          invoiceDate: date,
          preset: carried.paymentTermsPreset ?? 'net14',
          customDueDate: Number.isNaN(span) ? null : toDay(dayNumber(date) + span),
        }),
        start_date: start ? addMonths(start, months) : null,
        end_date: end ? addMonthsToEnd(start || end, end, months) : null,
      },
    })
    return withTotals({
      ...draft,
      id,
      lineItems: deepClone(lineItems).map((line, index) => ({
        ...line,
        id: stableId(`${id} ${line.id ?? index}`),
        position: index + 1,
        // The template says what is billed each time: it would ask in every draft about a source that has changed or gone.
        manualOverride: true,
      })),
      globalDiscount: globalDiscount ?? null,
      skonto: skonto ?? null,
      customerReference: customerReference ?? null,
    })
  })
}
