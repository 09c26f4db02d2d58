import { dayMs, dayNumber, monthNumber, toDay } from '@common/wallTime'
import { isImportedRecord } from '@/data/accounting/import/isImportedRecord'
import type { InvoicePayload } from '@/data/records/invoicePapers'
import type { Invoice } from '@/data/records/invoices'
import { generateId } from '@/shared/utils/generateId'
import { deepClone, nowIso } from '@/shared/utils/plain'
import type { WholeInvoice } from './invoiceRecord'

export type Cadence = 'monthly' | 'quarterly' | 'yearly' | 'custom'

const carried = [
  'currency',
  'paymentTermsPreset',
  'tags',
  'notes',
  'customerReference',
  'linkedProjectId',
  'linkedSubrentalId',
  'linkedTimesheetId',
  'linkedSourceNameSnapshot',
  'lineItems',
  'globalDiscount',
  'skonto',
] as const

/** What drafts are made from: later changes of the invoice that it was taken from change nothing. */
export interface TemplateSeed {
  invoicePayload: InvoicePayload
  customerSnapshot?: Invoice['customerSnapshot']
  carryFields: Pick<Invoice, (typeof carried)[number]>
}

/** An invoice that comes again and again; it stands in the preferences. */
export interface RecurringInvoiceSchedule {
  id: string
  name: string
  customerName: string
  templateSeed: TemplateSeed
  cadence: Cadence
  /** The months between two invoices, for "custom" alone. */
  intervalMonths: number | null
  /** "YYYY-MM-DD", like all days here. Its day of the month is that of all cycles. */
  startDate: string
  nextRunDate: string
  endDate: string | null
  maxOccurrences: number | null
  occurrenceCount: number
  isActive: boolean
  companyId: string | null
  generatedInvoiceIds: readonly string[]
  createdAt: string
  updatedAt: string
}

interface ScheduleOptions {
  name?: string
  cadence?: Cadence
  intervalMonths?: unknown
  /** The day by which all others are reckoned. */
  startDate?: string
  /** The first day that gets a draft, where the first day has its invoice already. */
  nextRunDate?: string
  endDate?: string | null
  maxOccurrences?: unknown
}

/** What the drafts say of time and tax. The rest of a finished paper, such as its seller, is asked for anew. */
const payloadOf = (invoice: WholeInvoice): InvoicePayload => ({
  invoice_date: invoice.invoiceDate ?? null,
  due_date: invoice.dueDate ?? null,
  start_date: invoice.leistungsdatumStart ?? null,
  end_date: invoice.leistungsdatumEnd ?? null,
  tax_treatment: invoice.taxTreatment ?? 'standard',
  ...(invoice.intraCommunityKind && { intra_community_kind: invoice.intraCommunityKind }),
})

const intervalOf = (cadence: Cadence, months: unknown): number | null =>
  cadence === 'custom' ? Math.max(1, Math.trunc(Number(months)) || 1) : null

export function createScheduleFromInvoice(
  invoice: WholeInvoice,
  {
    name,
    cadence = 'monthly',
    intervalMonths,
    startDate,
    nextRunDate,
    endDate,
    maxOccurrences,
  }: ScheduleOptions = {},
  { companyId }: { companyId?: string | null } = {},
): RecurringInvoiceSchedule {
  if (isImportedRecord(invoice)) throw new Error('Imported documents cannot become recurring schedules')
  const now = nowIso()
  const start = startDate || now.slice(0, 10)
  const customerName = invoice.customerSnapshot?.name ?? ''
  const known = carried.filter((field) => invoice[field] !== undefined)
  return {
    id: generateId(),
    name: name || (customerName ? `Recurring — ${customerName}` : 'Recurring invoice'),
    customerName,
    templateSeed: deepClone({
      invoicePayload: payloadOf(invoice),
      customerSnapshot: invoice.customerSnapshot,
      carryFields: Object.fromEntries(known.map((field) => [field, invoice[field]])),
    }),
    cadence,
    intervalMonths: intervalOf(cadence, intervalMonths),
    startDate: start,
    nextRunDate: nextRunDate || start,
    endDate: endDate || null,
    maxOccurrences: typeof maxOccurrences === 'number' ? maxOccurrences : null,
    occurrenceCount: 0,
    isActive: true,
    companyId: companyId ?? null,
    generatedInvoiceIds: [],
    createdAt: now,
    updatedAt: now,
  }
}

const monthsOf = ({
  cadence,
  intervalMonths,
}: Pick<RecurringInvoiceSchedule, 'cadence' | 'intervalMonths'>) =>
  ({ monthly: 1, quarterly: 3, yearly: 12, custom: intervalMonths ?? 1 })[cadence] ?? 1

/** A day some months later: the 31st is the last day of shorter months. */
export function addMonths(day: string, months: number): string {
  const month = monthNumber(day) + months
  const first = Date.UTC(Math.floor(month / 12), month % 12, 1) / dayMs
  const length = Date.UTC(Math.floor(month / 12), (month % 12) + 1, 1) / dayMs - first
  return toDay(first + Math.min(Number(day.slice(8, 10)), length) - 1)
}

/** When an invoice of this day comes again for the first time that is still ahead. */
export function firstRepeat(
  day: string,
  cadence: Pick<RecurringInvoiceSchedule, 'cadence' | 'intervalMonths'>,
  today: string,
): string {
  const step = monthsOf(cadence)
  let months = step
  while (addMonths(day, months) < today) months += step
  return addMonths(day, months)
}

/**
 * By which day a schedule goes on: the end of a month stays one, though the next invoice comes on the 28th. Another day
 * for that one also holds for all that follow.
 */
export const startOfCycle = (startDate: string, nextRunDate: string): string =>
  addMonths(startDate, monthNumber(nextRunDate) - monthNumber(startDate)) === nextRunDate
    ? startDate
    : nextRunDate

/**
 * The last day of a service period some months later. One of whole months ends right before the next begins: February to
 * March, not "28 February", and from 31 January on no day is left out.
 */
export function addMonthsToEnd(start: string, end: string, months: number): string {
  const next = toDay(dayNumber(end) + 1)
  const length = monthNumber(next) - monthNumber(start)
  return length > 0 && addMonths(start, length) === next
    ? toDay(dayNumber(addMonths(start, months + length)) - 1)
    : addMonths(end, months)
}

/** More would be a mistake rather than a holiday; the rest follows with the next visit. */
const mostAtOnce = 60

/** All that says when something comes again. */
type Cycle = Pick<
  RecurringInvoiceSchedule,
  | ('cadence' | 'intervalMonths' | 'startDate' | 'nextRunDate' | 'endDate')
  | ('maxOccurrences' | 'occurrenceCount' | 'isActive')
>

/** The days that follow, from the next one on. */
function cyclesOf(schedule: Cycle) {
  const { startDate, nextRunDate } = schedule
  const step = monthsOf(schedule)
  const from = monthNumber(nextRunDate) - monthNumber(startDate)
  return (index: number) => (index ? addMonths(startDate, from + index * step) : nextRunDate)
}

/** Where a schedule goes on that was paused: nobody wants invoices for the time in between. */
export function nextCycleFrom(schedule: Cycle, today: string): string {
  const dayAt = cyclesOf(schedule)
  let index = 0
  while (dayAt(index) < today) index++
  return dayAt(index)
}

/** The days for which drafts are due, and the one that comes next. */
export function computeDueCycles(schedule: Cycle, today: string): { due: readonly string[]; next: string } {
  const { endDate, maxOccurrences, occurrenceCount, isActive } = schedule
  const dayAt = cyclesOf(schedule)
  const due: string[] = []
  if (isActive) {
    while (
      due.length < mostAtOnce &&
      dayAt(due.length) <= today &&
      (!endDate || dayAt(due.length) <= endDate) &&
      (maxOccurrences === null || occurrenceCount + due.length < maxOccurrences)
    )
      due.push(dayAt(due.length))
  }
  return { due, next: dayAt(due.length) }
}

/** Whether no draft will ever follow. */
export const isScheduleOver = (schedule: Cycle): boolean => {
  const { endDate, nextRunDate, maxOccurrences, occurrenceCount } = schedule
  return (
    (!!endDate && nextRunDate > endDate) || (maxOccurrences !== null && occurrenceCount >= maxOccurrences)
  )
}
