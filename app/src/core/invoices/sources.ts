import { findBilledSources, laborLineToInvoiceLine, timesheetToBillingLines } from '@/data/invoices'
import { inPaperLanguage } from '@/data/pdf/paperTexts'
import { expenses } from '@/data/records/expenses'
import { type Invoice, invoices } from '@/data/records/invoices'
import { timeEntryVersions } from '@/data/records/timeEntryVersions'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { type ComputedEntry, computeEntryEarnings, currencyOf, isComputed } from '@/data/time-tracking'
import { getLoaded, getRecord, getRecords, loadRecords, updateRecord } from '../records'
import { getComputedEntries } from '../time-tracking'
import { berlinDay } from './closeInvoice'

/** The days of a timesheet that brought anything, in their order. */
export const paidDaysOf = (
  sheet: TimesheetProject,
  entries: ReturnType<typeof getComputedEntries> = getComputedEntries(),
): ComputedEntry[] =>
  entries
    .filter(isComputed)
    .filter((entry) => entry.timesheetProjectId === sheet.id && computeEntryEarnings(entry, sheet) !== 0)
    .sort((one, other) => one.date.localeCompare(other.date))

interface WantedDays {
  sheet: TimesheetProject
  /** Language of the paper. */
  language?: 'de' | 'en' | undefined
  /** A percentage, such as 19. */
  taxRate: number
  /** The days to bill; without them all up to today that no invoice holds. */
  entryIds?: ReadonlySet<string>
}

/** What an invoice says of these days, with when they were. */
export async function timesheetLines({
  sheet,
  language = 'de',
  taxRate,
  entryIds,
}: WantedDays): Promise<Partial<Invoice>> {
  await loadRecords(invoices)
  const billed = findBilledSources(getLoaded(invoices), getRecords(timeEntryVersions))
  const today = berlinDay()
  const entries = paidDaysOf(sheet).filter(({ id, date }) =>
    entryIds ? entryIds.has(id) : date <= today && !billed.has(`timeEntry:${id}`),
  )
  const lines = await inPaperLanguage(language, (t) =>
    timesheetToBillingLines(entries, sheet, { t, locale: language }),
  )
  return {
    currency: currencyOf(sheet),
    leistungsdatumStart: entries[0]?.date ?? null,
    leistungsdatumEnd: entries.at(-1)?.date ?? null,
    lineItems: lines.map((line, index) => laborLineToInvoiceLine(line, index, taxRate)),
  }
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
