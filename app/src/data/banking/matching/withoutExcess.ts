import { roundMoney } from '@common/money'
import type { BankTransactionLink } from '@/data/records/bankTransactionLinks'
import type { BankTransaction } from '@/data/records/bankTransactions'
import type { Expense } from '@/data/records/expenses'
import { paidByBank } from './settlement'

/**
 * Links as they have to be once an expense was corrected: together they never give more than it costs, so that the rest of
 * their payments is open again. Answers those that change, the latest payment first. Drafts keep theirs, as somebody may
 * still be typing the total; so do expenses in other currencies, which are off by the exchange rate.
 */
export function withoutExcess(
  expense: Expense,
  links: readonly BankTransactionLink[],
  lineOf: (id: string) => BankTransaction | undefined,
): BankTransactionLink[] {
  const { amountEur = 0, status = 'draft', currencyOriginal = 'EUR' } = expense
  if (status === 'draft' || currencyOriginal !== 'EUR' || !amountEur) return []
  const paid = paidByBank('expense', links, lineOf, expense)
  let excess = roundMoney(Math.sign(amountEur) * (paid?.amount ?? 0) - Math.abs(amountEur))
  const dayOf = ({ transactionId }: BankTransactionLink) => lineOf(transactionId)?.bookingDate ?? ''
  const changed: BankTransactionLink[] = []
  for (const link of links.toSorted((one, other) => dayOf(other).localeCompare(dayOf(one)))) {
    const line = lineOf(link.transactionId)
    const pays = line && line.currency === 'EUR' && line.amount < 0 === amountEur > 0
    if (!pays || excess <= 0) continue
    const less = Math.min(excess, link.allocatedAmount)
    excess = roundMoney(excess - less)
    changed.push({ ...link, allocatedAmount: roundMoney(link.allocatedAmount - less) })
  }
  return changed
}
