import type { TaxBooks } from '@/data/accounting'
import { fiscalYearAt } from '@/data/accounting/ledger'
import type { DatevConfig, Issuer } from '@/data/companies'
import {
  buildDatevBuchungsstapel,
  buildDatevJournalBatch,
  type DatevBatch,
  type DatevCompany,
  type DatevPeriod,
  datevFile,
  datevPeriodsOf,
  datevStamp,
} from '@/data/datev'
import type { FiscalYear } from '@/data/records/fiscalYears'
import type { JournalEntry } from '@/data/records/journalEntries'
import { exportFile } from '@/shared/hooks/documents/exportFile'

/** The batches of a year: one, or two where a business year begins within it. */
export type DatevBatches = readonly { period: DatevPeriod; batch: DatevBatch }[]

type Owner = Pick<Issuer, 'name' | 'vatStatus'>

const batchesOf = (
  year: number,
  company: DatevCompany,
  build: (given: { company: DatevCompany; period: DatevPeriod; nowStamp: string }) => DatevBatch,
): DatevBatches => {
  const nowStamp = datevStamp(new Date())
  return datevPeriodsOf(company, year).map((period) => ({
    period,
    batch: build({ company, period, nowStamp }),
  }))
}

export function datevBatchesOf(
  year: number,
  { invoices, expenses, expenseCategories: categories, cashBookEntries, assets }: TaxBooks,
  { name, vatStatus }: Owner,
  datevConfig: DatevConfig,
): DatevBatches {
  const books = { invoices, expenses, categories, cashBookEntries, assets }
  return batchesOf(year, { name, ...vatStatus, datevConfig }, (given) =>
    buildDatevBuchungsstapel({ ...books, ...given }),
  )
}

export function journalBatchesOf(
  year: number,
  entries: readonly JournalEntry[],
  { name }: Pick<Owner, 'name'>,
  datevConfig: DatevConfig,
): DatevBatches {
  return batchesOf(year, { name, datevConfig }, (given) => buildDatevJournalBatch({ ...given, entries }))
}

/** Double-entry books know their business years, which DATEV wants to hear of. Others have told it in the settings. */
export function inYearsOf(
  { fiscalYears, companyId }: { fiscalYears: readonly FiscalYear[]; companyId: string },
  year: number,
  config: DatevConfig,
): DatevConfig {
  if (!fiscalYears.length) return config
  const { start } = fiscalYearAt(`${year}-12-31`, fiscalYears, companyId)
  return { ...config, wirtschaftsjahrBeginn: start.replaceAll('-', '') }
}

export async function saveDatev(batches: DatevBatches): Promise<void> {
  for (const { batch, period } of batches) {
    // Before its first business year a company has booked nothing.
    if (!batch.rowCount) continue
    const { blob, name } = datevFile(batch, period)
    await exportFile(blob, name)
  }
}
