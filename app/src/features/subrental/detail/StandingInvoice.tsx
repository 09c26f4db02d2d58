import { useState } from 'react'
import { restOfRental, useBillingSoon } from '@/core/invoices'
import { isIssued } from '@/data/invoices'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { useTranslation } from '@/i18n'
import { Button, ButtonLink, ConfirmDialog, Notice } from '@/shared/components'

interface StandingInvoiceProps {
  /** A canceled one. */
  rental: RentalTransaction
  onCancel: () => void
}

/** A canceled rental doesn't take its invoice back: the customer would go on owing it, and its VAT with it. */
export function StandingInvoice({ rental, onCancel }: StandingInvoiceProps) {
  const { t } = useTranslation()
  const [isAsking, setIsAsking] = useState(false)
  const records = useBillingSoon()
  const paper = records && restOfRental(rental, records).paper
  const inBooks = paper?.kind === 'invoice' && isIssued(paper.invoice) ? paper.invoice : undefined
  const number = inBooks?.invoiceNumber ?? rental.invoice_number?.trim()
  if (!number) return null
  return (
    <Notice
      tone="warning"
      actions={
        inBooks ? (
          <ButtonLink size="sm" to={`/accounting/invoices/${encodeURIComponent(inBooks.id)}`}>
            {t('subrentals.invoice.open', 'Open it')}
          </ButtonLink>
        ) : (
          <Button size="sm" onClick={() => setIsAsking(true)}>
            {t('invoices.cancel.action', 'Cancel invoice')}
          </Button>
        )
      }
    >
      {t(
        'subrentals.standing',
        '{number} still stands. Cancel it unless the customer has to pay it all the same.',
        { number },
      )}
      <ConfirmDialog
        isOpen={isAsking}
        isBinding
        title={t('invoices.cancel.title', 'Cancel invoice {number}?', { number })}
        message={t(
          'subrentals.standingText',
          'A cancellation with a number of its own takes it back. Send it to your customer.',
        )}
        confirmText={t('invoices.cancel.action', 'Cancel invoice')}
        cancelText={t('invoices.cancel.keep', 'Keep it')}
        onConfirm={() => {
          setIsAsking(false)
          onCancel()
        }}
        onCancel={() => setIsAsking(false)}
      />
    </Notice>
  )
}
