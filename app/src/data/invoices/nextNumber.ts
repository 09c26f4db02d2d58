import { isImportedRecord } from '@/data/accounting/import/isImportedRecord'
import type { Invoice } from '@/data/records/invoices'

/** The year and the counter at the end of a number; undefined for one that another program has given. */
export function readNumber(number: string | null | undefined): { year: number; counter: number } | undefined {
  const [, year, counter] = /(?:^|-)(\d{4})-(\d+)$/.exec(number ?? '') ?? []
  return year && counter ? { year: Number(year), counter: Number(counter) } : undefined
}

export const writeNumber = (prefix: string, year: number, counter: number): string =>
  [prefix.trim(), year, String(counter).padStart(4, '0')].filter(Boolean).join('-')

/** What the next invoice will probably be called: the register alone says it for sure. */
export function nextNumber(invoices: readonly Invoice[], prefix: string, year: number): string {
  const last = invoices
    .filter((invoice) => !invoice.isCreditNote && !isImportedRecord(invoice))
    .map(({ invoiceNumber }) => readNumber(invoiceNumber))
    .reduce((most, number) => (number?.year === year ? Math.max(most, number.counter) : most), 0)
  return writeNumber(prefix, year, last + 1)
}

/**
 * The first number of another program that the own ones will reach, as they count by themselves: whoever moves in the middle
 * of a year would give it a second time.
 */
export function importedNumberAhead(
  invoices: readonly Invoice[],
  prefix: string,
  year: number,
): string | undefined {
  const next = nextNumber(invoices, prefix, year)
  const from = readNumber(next)?.counter ?? 1
  const ahead = invoices.flatMap((invoice) => {
    const { counter = 0 } = readNumber(invoice.invoiceNumber) ?? {}
    const isAhead = counter >= from && invoice.invoiceNumber === writeNumber(prefix, year, counter)
    return isAhead && !invoice.deleted && isImportedRecord(invoice) ? [counter] : []
  })
  return ahead.length ? writeNumber(prefix, year, Math.min(...ahead)) : undefined
}
