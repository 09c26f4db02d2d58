import { useState } from 'react'
import { settleCredit } from '@/core/invoices'
import { getLoaded, offerUndo } from '@/core/records'
import { actingUid } from '@/data/auth'
import { openAmountsOf } from '@/data/invoices'
import { type Invoice, invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { FormDialog, Segmented, TextField } from '@/shared/components'
import { CashRegisterField } from '@/shared/components/CashRegisterField'
import { DayField } from '@/shared/components/DayField'
import { toIsoDay } from '@/shared/utils/dates'

/** Says how a customer got what was credited. */
export function SettleDialog({ invoice, onClose }: { invoice: Invoice; onClose: () => void }) {
  const { t } = useTranslation()
  /** Who has paid already gets money back, of a part perhaps less than was credited. */
  const [owedBack] = useState(() => {
    const { id, creditsInvoiceId } = invoice
    const related = getLoaded(invoices).filter(
      (one) => one.id === creditsInvoiceId || one.creditsInvoiceId === creditsInvoiceId,
    )
    return Math.max(0, 0 - (openAmountsOf(related).get(id) ?? 0))
  })
  const [kind, setKind] = useState<'refund' | 'offset'>(owedBack ? 'refund' : 'offset')
  const [note, setNote] = useState('')
  const [registerId, setRegisterId] = useState('')
  const [day, setDay] = useState(toIsoDay())
  const settle = () => {
    const message = t('invoices.settle.done', 'Credit note settled')
    const settlement = {
      kind,
      note: note.trim(),
      byUid: actingUid(),
      registerId,
      ...(kind === 'refund' && { settledAt: day, amount: owedBack }),
    }
    offerUndo(message, settleCredit(invoice.id, settlement, message))
    return true
  }
  return (
    <FormDialog
      form={{ isChanged: note.trim() !== '', submit: settle }}
      title={t('invoices.settle.title', 'Settle credit note')}
      description={
        kind === 'offset'
          ? t('invoices.settle.offsetText', 'The customer pays that much less of their invoice.')
          : t('invoices.settle.refundText', 'The customer has the money back.')
      }
      action={t('invoices.settle.action', 'Settle')}
      disabledReason={
        kind === 'refund' && !day ? t('invoices.settle.needsDay', 'Write the day first.') : undefined
      }
      onClose={onClose}
    >
      <Segmented
        label={t('invoices.settle.how', 'How')}
        value={kind}
        onChange={setKind}
        segments={[
          { value: 'offset', label: t('invoices.settle.offset', 'Set off') },
          { value: 'refund', label: t('invoices.settle.refund', 'Paid back') },
        ]}
      />
      {kind === 'refund' && (
        <>
          <DayField
            label={t('invoices.settle.day', 'Paid back on')}
            value={day}
            onChange={(chosen) => setDay(chosen ?? '')}
          />
          <CashRegisterField document={invoice} value={registerId} onChange={setRegisterId} />
        </>
      )}
      <TextField label={t('invoices.paid.note', 'Note')} value={note} onChange={setNote} />
    </FormDialog>
  )
}
