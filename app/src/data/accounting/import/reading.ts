import { roundMoney } from '@common/money'

export type WarningReason =
  | 'draft'
  | 'cancelled'
  | 'no-number'
  | 'no-date'
  | 'no-amount'
  | 'no-name'
  | 'income'
  | 'customer-unresolved'
  | 'partial-without-open-amount'
  | 'paid-date-unknown'
  | 'totals-differ'
  | 'position-sum'
  | 'mixed-rates'
  | 'no-category'
  | 'no-exchange-rate'

export interface ImportWarning {
  reason: WarningReason
  /** What the row is called: its number, else its name. */
  name: string
}

/** What an import brings, and what it would bring twice. */
export interface Reading<T> {
  records: T[]
  duplicates: number
  warnings: ImportWarning[]
  /** What all documents of the file come to, also known ones, by year: the other program says the same. */
  totals: ReadonlyMap<string, number>
}

export interface ImportContext {
  batchId: string
  ownerUid: string
  now: string
}

export function createReading<T>() {
  const records: T[] = []
  const warnings: ImportWarning[] = []
  const totals = new Map<string, number>()
  let duplicates = 0
  return {
    warn: (reason: WarningReason, name: string) => void warnings.push({ reason, name }),
    count(day: string, gross: number) {
      const year = day.slice(0, 4)
      totals.set(year, roundMoney((totals.get(year) ?? 0) + gross))
    },
    add: (record: T) => void records.push(record),
    skip() {
      duplicates += 1
    },
    end: (): Reading<T> => ({
      records,
      duplicates,
      warnings,
      totals: new Map([...totals].sort(([one], [other]) => (one < other ? -1 : 1))),
    }),
  }
}
