import { useState } from 'react'
import { withdrawLetter } from '@/core/dunning'
import type { Invoice, Mahnung } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { FormDialog, TextField } from '..'

interface WithdrawDialogProps {
  invoice: Invoice
  /** The last letter of the invoice. */
  letter: Mahnung
  onClose: () => void
}

/** Takes back a letter that was sent by mistake. It stays in the list, and on its paper. */
export function WithdrawDialog({ invoice, letter, onClose }: WithdrawDialogProps) {
  const { t } = useTranslation()
  const [reason, setReason] = useState('')
  return (
    <FormDialog
      form={{
        isChanged: reason !== '',
        submit: () => {
          withdrawLetter(invoice.id, letter.id, reason.trim())
          return true
        },
      }}
      title={t('dunning.withdraw.title', 'Withdraw letter')}
      description={t(
        'dunning.withdraw.text',
        'Fees that this letter claimed are no longer due. Tell your customer, if they have it already.',
      )}
      action={t('dunning.withdraw.action', 'Withdraw')}
      onClose={onClose}
    >
      <TextField label={t('dunning.withdraw.reason', 'Reason')} value={reason} onChange={setReason} />
    </FormDialog>
  )
}
