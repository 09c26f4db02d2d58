/*
 * Finds the bank lines that have paid one document and draws a button for each, with the share
 * that went to this document. An effect asks for the records once there is a paid amount, and
 * nothing is drawn until links and lines are both loaded. Links then lead to lines, `shareOut`
 * divides these among their links, and only the document's own shares remain.
 */
import { Landmark } from 'lucide-react'
import { useEffect } from 'react'
import { loadRecords, useIfLoaded } from '@/core/records'
import { shareOut } from '@/data/banking'
import { type BankTransactionLink, bankTransactionLinks } from '@/data/records/bankTransactionLinks'
import { bankTransactions } from '@/data/records/bankTransactions'
import { invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { reportWarn } from '@/shared/services/logger'
import { formatDate } from '@/shared/utils/dates'
import { currencyUnit, formatSum } from '@/shared/utils/readAmount'
import { ButtonLink } from './Button'

interface BankPaymentsProps {
  kind: 'invoice' | 'expense'
  id: string
  /** Nobody looks for payments of what the bank has paid nothing of. */
  paidAmount: number | undefined
}

/** The bank lines that have paid an invoice or an expense, each with the way there. */
export function BankPayments({ kind, id, paidAmount }: BankPaymentsProps) {
  const { t, locale } = useTranslation()
  const links = useIfLoaded(bankTransactionLinks)
  const lines = useIfLoaded(bankTransactions)
  // Runs again when the paid amount changes. A failed load is only logged, and the buttons stay
  // away.
  useEffect(() => {
    if (paidAmount) {
      // With the invoices, whoever corrects a paid expense opens the rest of its payment at once.
      Promise.all([bankTransactionLinks, bankTransactions, invoices].map((kind) => loadRecords(kind))).catch(
        (error: unknown) =>
          reportWarn({ message: 'Bank lines could not be read', error, source: 'BankPayments' }),
      )
    }
  }, [paidAmount])
  // Zero counts like undefined here. The hooks have to stay above this return, as React needs them
  // in the same order on each render.
  if (!paidAmount || !links || !lines) return null
  // The id alone is not enough: the link must also be on the same side. Every type other than
  // 'expense' counts as an invoice's.
  const isOwn = ({ entityId, entityType }: BankTransactionLink) =>
    entityId === id && (entityType === 'expense') === (kind === 'expense')
  const lineIds = new Set(links.filter(isOwn).map(({ transactionId }) => transactionId))
  const paying = new Map(lines.flatMap((line) => (lineIds.has(line.id) ? [[line.id, line]] : [])))
  // Takes in the links of other documents on the same lines. If one line paid two invoices,
  // `shareOut` gets both links, and the filter after it drops the other invoice's share.
  const ofLines = links.filter(({ transactionId }) => lineIds.has(transactionId))
  const payments = shareOut(ofLines, (lineId) => paying.get(lineId))
    .filter(isOwn)
    .flatMap(({ transactionId, allocatedAmount }) => {
      // A share of zero, or one whose line isn't among the loaded ones, gets no button.
      const line = paying.get(transactionId)
      return line && allocatedAmount ? [{ line, allocatedAmount }] : []
    })
  return payments.map(({ line, allocatedAmount }) => (
    <ButtonLink
      key={line.id}
      size="sm"
      icon={Landmark}
      to={`/accounting/banking?focus=payment:${encodeURIComponent(line.id)}`}
    >
      {t('banking.paidOn', '{amount} {currency} on {date}', {
        amount: formatSum(allocatedAmount, locale),
        currency: currencyUnit(line.currency),
        date: formatDate(line.bookingDate),
      })}
    </ButtonLink>
  ))
}
