import { applySelections, toInvoiceLine } from '@common/sales/quotes'
import { laborLineToInvoiceLine, timesheetToBillingLines } from '@/data/invoices'
import { inPaperLanguage } from '@/data/pdf/paperTexts'
import { selectionsOf } from '@/data/quotes'
import { contracts } from '@/data/records/contracts'
import type { Quote } from '@/data/records/customerQuotes'
import { expenses } from '@/data/records/expenses'
import { type Invoice, type InvoiceLineItem, invoices } from '@/data/records/invoices'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { type ComputedEntry, currencyOf } from '@/data/time-tracking'
import { getRecord, getRecords, updateRecord } from '../records'
import { openDayOf, readBilled } from './billed'
import type { BillingRecords } from './billedParts'
import { loadBillingRecords } from './billingRecords'
import { businessDay } from './closeInvoice'
import { gearFeeLabel, gearFeeLine, gearFeesOf } from './gearFees'
import { soldRates } from './soldRates'

/** What an invoice says of a quote: the lines that its customer ordered. */
export const linesOfOrder = (quote: Quote): InvoiceLineItem[] =>
  applySelections(quote.lineItems ?? [], selectionsOf(quote)).map((line, index) => ({
    ...toInvoiceLine(line, index),
    kind: 'source',
    sourceRef: { kind: 'quote', id: quote.id },
    ...(line.sourceRef?.kind === 'crew' && { leavesBeyondPay: true }),
    ...(line.timeEntryIds && { timeEntryIds: line.timeEntryIds }),
    ...(line.timeEntryPay && { timeEntryPay: line.timeEntryPay }),
    ...(line.rentedItem && { rentedItem: line.rentedItem }),
  }))

interface WantedDays {
  sheet: TimesheetProject
  /** Language of the paper. */
  language?: 'de' | 'en' | undefined
  /** A percentage, such as 19. */
  taxRate: number
  /** The days to bill; without them all up to today. */
  entryIds?: ReadonlySet<string>
  /** Bills whole days, whatever other invoices have of them. */
  isAgain?: boolean
  /** What other invoices have is read from these, where it is known already. */
  records?: BillingRecords
}

/** What an invoice says of what is open of these days, with when they were. */
export async function timesheetLines({
  sheet,
  language = 'de',
  taxRate,
  entryIds,
  isAgain = false,
  records: known,
}: WantedDays): Promise<Partial<Invoice>> {
  const records = known ?? (await loadBillingRecords())
  const billed = isAgain ? new Map() : readBilled(records)
  const today = businessDay()
  const days = [...records.sheets].find(([{ id }]) => id === sheet.id)?.[1] ?? []
  const leftOf = (entry: ComputedEntry) => openDayOf(entry, sheet, billed.get(`timeEntry:${entry.id}`))
  const entries = days.filter(
    (entry) => (entryIds ? entryIds.has(entry.id) : entry.date <= today) && leftOf(entry).open,
  )
  const rateOn = soldRates(sheet, records)
  const lines = await inPaperLanguage(language, (t) =>
    timesheetToBillingLines(entries, sheet, { t, locale: language }, { days, leftOf, rateOn }),
  )
  return {
    currency: currencyOf(sheet),
    leistungsdatumStart: entries[0]?.date ?? null,
    leistungsdatumEnd: entries.at(-1)?.date ?? null,
    lineItems: lines.map((line, index) => laborLineToInvoiceLine(line, index, taxRate)),
  }
}

/** What the contract of a timesheet pays for gear, until an invoice has it. */
export async function openGearFeeLines({
  sheet,
  language = 'de',
  taxRate,
  isAgain = false,
}: WantedDays): Promise<InvoiceLineItem[]> {
  const fees = gearFeesOf(getRecords(contracts), [sheet]).filter(
    ({ currency }) => currency === currencyOf(sheet),
  )
  if (!fees.length) return []
  const billed = isAgain ? new Map() : readBilled(await loadBillingRecords())
  const label = await gearFeeLabel(language)
  return fees.filter(({ key }) => !billed.has(key)).map((fee) => gearFeeLine(fee, taxRate, label))
}

/** Notes on which invoice expenses stand. One that stands on another already keeps that, until it is cancelled. */
export function linkExpenses(expenseIds: readonly string[], invoiceId: string): void {
  const stands = (id: string | null | undefined) => {
    const invoice = getRecord(invoices, id ?? '')
    return invoice && !invoice.deleted && invoice.status !== 'cancelled'
  }
  for (const id of expenseIds) {
    updateRecord(
      expenses,
      id,
      (expense) => (stands(expense.linkedInvoiceId) ? expense : { ...expense, linkedInvoiceId: invoiceId }),
      { isAutomatic: true },
    )
  }
}
