import { useState } from 'react'
import { cancelInvoice, numberPorts } from '@/core/invoices'
import { cashBack } from '@/data/invoices'
import { NumberRefusal } from '@/data/invoices/services/numberRegister'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { Button, ConfirmDialog, Notice } from '@/shared/components'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { showToast } from '@/shared/services/showToast'
import type { InvoiceModel } from '../editor/useInvoiceModel'
import { CreditDialog } from './CreditDialog'
import { useRefusalText } from './useRefusalText'

interface CancelDialogProps {
  invoice: Invoice
  /** The lock of this window, which has the invoice open, or can take it over. */
  lock: Pick<InvoiceModel['lock'], 'sessionId' | 'takeOver'>
  onClose: () => void
}

/** Takes an issued invoice back by another one, which has a number of its own. */
export function CancelDialog({ invoice, lock, onClose }: CancelDialogProps) {
  const { t } = useTranslation()
  const offline = useOfflineReason()
  const refusalText = useRefusalText()
  const [isBusy, setIsBusy] = useState(false)
  const [refusal, setRefusal] = useState<unknown>(null)
  /** What was credited in part can only be credited further. */
  const [isCrediting, setIsCrediting] = useState(false)
  const { invoiceNumber: number = '', paidAmount = 0 } = invoice
  const cash = cashBack(invoice, invoice).reduce((sum, { amount }) => sum - amount, 0)
  const cancel = async () => {
    setIsBusy(true)
    setRefusal(null)
    try {
      const answer = await cancelInvoice(invoice.id, numberPorts, lock.sessionId)
      if ('refusal' in answer) return setRefusal(answer.refusal)
      showToast({
        type: 'success',
        message: t('invoices.cancel.done', '{number} is canceled by {storno}', {
          number,
          storno: answer.number,
        }),
      })
      onClose()
    } catch (error) {
      setRefusal(error)
    } finally {
      setIsBusy(false)
    }
  }
  const takeOver = async () => {
    setIsBusy(true)
    await lock.takeOver()
    // A cancellation can't be undone, so it is confirmed once more.
    setRefusal(null)
    setIsBusy(false)
  }
  const isOpenElsewhere = refusal instanceof NumberRefusal && refusal.reason === 'openElsewhere'
  if (isCrediting) return <CreditDialog isWhole invoice={invoice} onClose={onClose} />
  return (
    <ConfirmDialog
      isOpen
      isDestructive
      busy={isBusy}
      title={t('invoices.cancel.title', 'Cancel invoice {number}?', { number })}
      message={t(
        'invoices.cancel.text',
        'A Storno with the next number takes it back in full. Both stay in your books, and nobody can undo this.',
      )}
      confirmText={
        isBusy ? t('invoices.cancel.running', 'Canceling …') : t('invoices.cancel.action', 'Cancel invoice')
      }
      cancelText={t('invoices.cancel.keep', 'Keep it')}
      onConfirm={() => (offline ? setRefusal({ code: 'OFFLINE' }) : void cancel())}
      onCancel={onClose}
    >
      {paidAmount > cash && (
        <p>
          {t(
            'invoices.cancel.bank',
            'What came for it by bank counts as paid back today. If it pays the next invoice, link it to that one in Banking.',
          )}
        </p>
      )}
      {cash > 0 && (
        <p>
          {t(
            'invoices.cancel.cash',
            'The cash you got for it goes back to the customer, out of the same till. If it stays there, reverse that entry in the cash book.',
          )}
        </p>
      )}
      {(refusal !== null || offline) && (
        <Notice
          tone="warning"
          actions={
            (refusal === 'credited' && (
              <Button size="sm" onClick={() => setIsCrediting(true)}>
                {t('invoices.cancel.creditRest', 'Credit the rest')}
              </Button>
            )) ||
            (isOpenElsewhere && (
              <Button size="sm" onClick={() => void takeOver()}>
                {t('invoices.editor.lock.takeOver', 'Take over session')}
              </Button>
            ))
          }
        >
          {refusalText(refusal ?? { code: 'OFFLINE' })}
        </Notice>
      )}
    </ConfirmDialog>
  )
}
