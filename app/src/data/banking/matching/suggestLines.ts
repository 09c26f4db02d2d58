import type { BankTransaction } from '@/data/records/bankTransactions'
import type { Expense } from '@/data/records/expenses'
import { openCandidates, type ScoredCandidate, shareOf } from './candidates'
import { goesWith } from './rankCandidates'
import { scored, suggestionFloor } from './scoreMatch'

interface SuggestedLine {
  transactionId: string
  /** How much of the line belongs to the bill, in its own currency. */
  share: number
  score: number
  /** Why. */
  criteria: ScoredCandidate['matchReasons']
}

interface SuggestOptions {
  /** Lines that belong to something already. */
  linkedTxIds?: ReadonlySet<string>
  threshold?: number
  limit?: number
}

/** The payments that may have settled a bill that came as an e-invoice, the best first. Others say too little. */
export function suggestTransactionsForExpense(
  expense: Expense,
  lines: readonly BankTransaction[],
  { linkedTxIds = new Set(), threshold = suggestionFloor, limit = 5 }: SuggestOptions = {},
): SuggestedLine[] {
  const [open] = expense.eInvoice ? openCandidates({ invoices: [], expenses: [expense] }).expenses : []
  if (!open) return []
  const candidate = { ...open, dueDate: expense.eInvoice?.dueDate || open.dueDate }
  return lines
    .filter(
      (line) =>
        line.status !== 'ignored' && !linkedTxIds.has(line.id) && goesWith(line, 'expense', candidate),
    )
    .map((line) => {
      const match = scored(line, candidate)
      const { share } = shareOf(match, Math.abs(line.amount))
      return { transactionId: line.id, share, score: match.matchScore, criteria: match.matchReasons }
    })
    .filter(({ score }) => score >= threshold)
    .sort((one, other) => other.score - one.score)
    .slice(0, limit)
}
