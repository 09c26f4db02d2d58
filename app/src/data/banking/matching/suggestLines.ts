import type { BankTransaction } from '@/data/records/bankTransactions'
import type { Expense } from '@/data/records/expenses'
import { openCandidates, type ScoredCandidate } from './candidates'
import { goesWith } from './rankCandidates'
import { scored, suggestionFloor } from './scoreMatch'

interface SuggestedLine {
  transactionId: string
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
      const { matchScore, matchReasons } = scored(line, candidate)
      return { transactionId: line.id, score: matchScore, criteria: matchReasons }
    })
    .filter(({ score }) => score >= threshold)
    .sort((one, other) => other.score - one.score)
    .slice(0, limit)
}
