/*
 * Gives the view of one bank line its actions. Each makes its change through the banking core,
 * keeps the changes that returns and hands them with a message to offerUndo. Linking, ignoring and
 * booking a fee call onMove(1) between the change and the offer; bringing back and deleting leave
 * the position as it is.
 */
import { use } from 'react'
import { bookBankFees, deleteLines, linkPayments, setLineStatus } from '@/core/banking'
import { offerUndo } from '@/core/records'
import type { BankTransaction } from '@/data/records/bankTransactions'
import { useTranslation } from '@/i18n'
import { RowsContext } from '../list/columns'

type PaymentLink = Parameters<typeof linkPayments>[0][number]

/** What can be done with a payment. What settles it leads on to the next one, and each step has its way back. */
export function useLineActions(line: BankTransaction, onMove: (by: 1 | -1) => void) {
  const { t } = useTranslation()
  const { documentOf } = use(RowsContext)
  return {
    link(to: PaymentLink) {
      const changes = linkPayments([to], t('banking.linked', 'Payment linked'))
      onMove(1)
      // The name is looked up for the undo message alone. The change itself was already described
      // above by the shorter text without a name.
      const { name } = documentOf(to.entityType, to.entityId)
      offerUndo(t('banking.linkedTo', 'Linked to {name}', { name }), changes)
    },
    ignore() {
      const message = t('banking.ignoredDone', 'Payment ignored')
      const changes = setLineStatus([line], 'ignored', message)
      onMove(1)
      offerUndo(message, changes)
    },
    bringBack() {
      const message = t('banking.backDone', 'Payment is back in the list')
      offerUndo(message, setLineStatus([line], 'unmatched', message))
    },
    bookFee() {
      const message = t('banking.feeBooked', 'Bank fee booked')
      const changes = bookBankFees([line], message)
      onMove(1)
      offerUndo(message, changes)
    },
    remove() {
      const message = t('banking.deleted', 'Bank line deleted')
      offerUndo(message, deleteLines([line], message))
    },
  }
}
