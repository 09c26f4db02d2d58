import type { TaxBooks } from '@/data/accounting'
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

export async function saveDatev(batches: DatevBatches): Promise<void> {
  for (const { batch, period } of batches) {
    const { blob, name } = datevFile(batch, period)
    await exportFile(blob, name)
  }
}
