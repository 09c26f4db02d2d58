/*
 * Offers up to three bank lines that may have paid an expense with an e-invoice, as long as
 * something of it is open. An effect loads the bank records, the hooks hand them over once they
 * are there, and the suggestions are worked out from lines, links and expenses together. A press
 * links the line to the expense and offers to undo that. Until everything is loaded, or when
 * nothing fits, the section stays away.
 */
import { Link2 } from 'lucide-react'
import { useEffect, useMemo } from 'react'
import { linkPayments, loadBankRecords } from '@/core/banking'
import { offerUndo, useIfLoaded, useLoaded } from '@/core/records'
import { standingLinks, suggestTransactionsForExpense } from '@/data/banking'
import { outstandingOf } from '@/data/billing'
import { bankTransactionLinks } from '@/data/records/bankTransactionLinks'
import { bankTransactions } from '@/data/records/bankTransactions'
import { type Expense, expenses } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { oncePerPress } from '@/shared/hooks/ui/useSteadyPress'
import { reportWarn } from '@/shared/services/logger'
import { formatDate } from '@/shared/utils/dates'
import { currencyUnit, formatSum } from '@/shared/utils/readAmount'

/** Bank lines that may have paid a supplier's e-invoice, each with one press to say so. */
export function SuggestedPayments({ expense }: { expense: Expense }) {
  const { t, locale } = useTranslation()
  // The test is for unequal to zero, so an expense with a negative open sum gets suggestions as
  // well.
  const isWanted = expense.eInvoice !== undefined && outstandingOf(expense) !== 0
  const lines = useIfLoaded(bankTransactions)
  const links = useIfLoaded(bankTransactionLinks)
  const all = useLoaded(expenses)
  useEffect(() => {
    // Bank records are not asked for where no suggestion is wanted. A failed load is only logged,
    // as the rest of the page can do without them.
    if (isWanted) {
      loadBankRecords().catch((error: unknown) =>
        reportWarn({ message: 'Bank lines could not be read', error, source: 'SuggestedPayments' }),
      )
    }
  }, [isWanted])
  const suggested = useMemo(() => {
    if (!isWanted || !lines || !links) return []
    // Lines with a standing link are handed over as taken. Which links stand is judged with all
    // expenses, not just this one, hence the wider list among the dependencies.
    const linkedTxIds = new Set(standingLinks(links, all).map(({ transactionId }) => transactionId))
    return suggestTransactionsForExpense(expense, lines, { linkedTxIds, limit: 3 })
  }, [isWanted, lines, links, all, expense])
  if (!lines || !suggested.length) return null
  const linked = t('banking.linked', 'Payment linked')
  return (
    <section className="facts">
      <h2>{t('expenses.links.payments', 'Has this paid it?')}</h2>
      {suggested.map(({ transactionId, share, score, criteria }) => {
        // A suggestion carries only the id, while date, counterparty and amount come from the line
        // itself. The check also narrows the type for the code below.
        const line = lines.find(({ id }) => id === transactionId)
        if (!line) return null
        // What gets allocated is the suggested share, which need not be the whole amount of the
        // line that is shown. Score and criteria are stored with the link.
        const link = () =>
          offerUndo(
            linked,
            linkPayments(
              [
                {
                  transactionId,
                  entityType: 'expense',
                  entityId: expense.id,
                  allocatedAmount: share,
                  matchScore: score,
                  matchReasons: criteria,
                },
              ],
              linked,
            ),
          )
        return (
          <p key={transactionId} className="line">
            <span className="clip grow">
              {formatDate(line.bookingDate)} {line.counterparty || line.purposeText}
            </span>
            <b>
              {formatSum(line.amount, locale)} {currencyUnit(line.currency)}
            </b>
            <Button size="sm" icon={Link2} onClick={oncePerPress(link)}>
              {t('banking.link', 'Link')}
            </Button>
          </p>
        )
      })}
    </section>
  )
}
