import type { TaxBooks } from '@/data/accounting'
import type { DatevConfig, Issuer } from '@/data/companies'
import {
  buildDatevBuchungsstapel,
  type DatevBatch,
  type DatevPeriod,
  datevFile,
  datevPeriodsOf,
  datevStamp,
} from '@/data/datev'
import { saveFile } from '@/shared/utils/io/saveFile'

/** One batch, or two where a business year begins within the year. */
export function datevBatchesOf(
  year: number,
  books: TaxBooks,
  { name, isSmallBusiness }: Pick<Issuer, 'name' | 'isSmallBusiness'>,
  datevConfig: DatevConfig,
): { period: DatevPeriod; batch: DatevBatch }[] {
  const { invoices, expenses, expenseCategories: categories, cashBookEntries } = books
  const company = { name, isSmallBusiness, datevConfig }
  const nowStamp = datevStamp(new Date())
  return datevPeriodsOf(company, year).map((period) => ({
    period,
    batch: buildDatevBuchungsstapel({
      ...{ company, invoices, expenses, categories, cashBookEntries, period, nowStamp },
    }),
  }))
}

export async function saveDatev(batches: ReturnType<typeof datevBatchesOf>): Promise<void> {
  for (const { batch, period } of batches) {
    const { blob, name } = datevFile(batch, period)
    await saveFile(blob, name)
  }
}
