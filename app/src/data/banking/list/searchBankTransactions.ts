/*
 * Scores bank lines against the words of a search and returns the best hits. The score travels
 * beside each line through sorting and cutting, and is dropped at the end.
 */
import { scoreField } from '@/shared/utils/searchUtils'

/** What is searched of a bank line. */
interface Searched {
  id: string
  /** "2026-03-29" */
  bookingDate?: string
  counterparty?: string
  purpose?: string
  iban?: string
}

/**
 * The best field counts, not the sum of all three, so several weak hits don't add up to beat a
 * strong one.
 */
const scoreTransaction = ({ counterparty, purpose, iban }: Searched, tokens: readonly string[]) =>
  Math.max(
    scoreField(counterparty, tokens, { fieldWeight: 2 }),
    scoreField(purpose, tokens, { fieldWeight: 1.5 }),
    scoreField(iban, tokens),
  )

/** The transactions that fit best; of equally good ones the latest. */
export function searchBankTransactions<Transaction extends Searched>(
  transactions: readonly (Transaction | null | undefined)[] | null | undefined,
  queryTokens: readonly string[] | null | undefined,
  limit = 10,
): Transaction[] {
  if (!Array.isArray(transactions) || !queryTokens?.length) return []
  // Equal scores and days are settled by id, which makes the order independent of the input.
  return (transactions as readonly (Transaction | null | undefined)[])
    .flatMap((transaction) => {
      if (!transaction || typeof transaction.id !== 'string' || !transaction.id) return []
      const score = scoreTransaction(transaction, queryTokens)
      return score > 0 ? { transaction, score } : []
    })
    .sort(
      (a, b) =>
        b.score - a.score ||
        (b.transaction.bookingDate ?? '').localeCompare(a.transaction.bookingDate ?? '') ||
        a.transaction.id.localeCompare(b.transaction.id),
    )
    .slice(0, limit)
    .map(({ transaction }) => transaction)
}
