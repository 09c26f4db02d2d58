import {
  type BankFilter,
  type BankSort,
  bankTransactionComparator,
  createListView,
  filterBankTransactions,
} from '@/data/banking'
import type { BankTransaction } from '@/data/records/bankTransactions'

let latest: { key: string; view: ReturnType<typeof createListView<BankTransaction>> } | undefined

/**
 * The payments that a filter leaves, in their order. The last view outlives the page: React may begin to draw that
 * several times, and people come back to the same list.
 */
export function viewLines(
  lines: readonly BankTransaction[],
  filter: BankFilter,
  sort: BankSort,
  today: string,
): readonly BankTransaction[] {
  const key = JSON.stringify([filter, sort, today])
  if (latest?.key !== key) {
    const noon = new Date(`${today}T12:00`)
    const view = createListView<BankTransaction>(
      (list) => filterBankTransactions(list, filter, noon),
      bankTransactionComparator(sort),
    )
    latest = { key, view }
  }
  return latest.view(lines)
}
