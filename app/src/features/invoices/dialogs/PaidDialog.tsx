import { useState } from 'react'
import { payInvoice } from '@/core/invoices'
import { offerUndo, useLoaded } from '@/core/records'
import { demandedFees } from '@/data/dunning'
import { openAmountOf } from '@/data/invoices'
import { type Invoice, invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { FormDialog, Select, TextField } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { CashRegisterField, useCashRegisters } from '@/shared/components/CashRegisterField'
import { DayField } from '@/shared/components/DayField'
import { formatSum } from '@/shared/components/sales'
import { useIsChanged } from '@/shared/hooks/forms/useIsChanged'
import { useToday } from '@/shared/hooks/ui/useToday'
import './PaidDialog.css'

type Settlement = NonNullable<Invoice['mahnungSettlementOnPayment']>

/** Notes what came in. Less than what is open leaves the rest to be paid. */
export function PaidDialog({ invoice, onClose }: { invoice: Invoice; onClose: () => void }) {
  const { t, locale } = useTranslation()
  const open = openAmountOf(invoice, useLoaded(invoices))
  const demanded = demandedFees(invoice)
  const today = useToday()
  const [payment, setPayment] = useState({
    amount: open,
    paidAt: today,
    paymentMethod: 'bank_transfer',
    registerId: useCashRegisters(invoice)[0]?.id ?? '',
    reference: '',
    mahnungSettlement: 'full' as Settlement,
    partOfFees: 0,
  })
  const isChanged = useIsChanged(payment)
  const set = (fields: Partial<typeof payment>) => setPayment((before) => ({ ...before, ...fields }))
  const { currency = 'EUR', dunningStage = 0 } = invoice
  const { amount, paidAt, paymentMethod, registerId, reference, mahnungSettlement, partOfFees } = payment
  const fees = { full: demanded, partial: partOfFees, principal_only: 0 }[mahnungSettlement]
  const rest = Math.max(0, open - amount)
  const isWhole = rest < 0.005
  const save = () => {
    if (!(amount > 0) || !paidAt) return false
    const message = isWhole
      ? t('invoices.paid.done', 'Marked as paid')
      : t('invoices.paid.partDone', 'Partial payment noted')
    const changes = payInvoice(
      invoice.id,
      {
        paidAt,
        paymentMethod,
        registerId,
        reference: reference.trim() || null,
        ...(!isWhole && { amount }),
        ...(isWhole && dunningStage > 0 && { mahnungSettlement, fees }),
      },
      message,
    )
    offerUndo(message, changes)
    return true
  }
  return (
    <FormDialog
      form={{ isChanged, submit: save }}
      title={t('invoices.paid.title', 'Mark as paid')}
      action={
        isWhole ? t('invoices.paid.action', 'Mark as paid') : t('invoices.paid.part', 'Note part payment')
      }
      summary={
        isWhole
          ? dunningStage > 0 &&
            fees > 0 &&
            t('invoices.paid.inAll', '{amount} {currency} in all', {
              amount: formatSum(open + fees, locale),
              currency,
            })
          : t('invoices.paid.rest', '{amount} {currency} stay open', {
              amount: formatSum(rest, locale),
              currency,
            })
      }
      onClose={onClose}
    >
      <div className="invoice-fields">
        <AmountField
          label={t('invoices.paid.amount', 'Amount')}
          suffix={currency}
          value={amount}
          error={!(amount > 0) && t('invoices.paid.noAmount', 'Write what came in.')}
          onChange={(value) => set({ amount: value ?? 0 })}
        />
        <DayField
          label={t('invoices.paid.day', 'Paid on')}
          value={paidAt}
          onChange={(day) => set({ paidAt: day })}
        />
        <Select
          label={t('invoices.paid.method', 'How')}
          value={paymentMethod}
          options={[
            { value: 'bank_transfer', label: t('invoices.paid.transfer', 'Bank transfer') },
            { value: 'cash', label: t('invoices.paid.cash', 'Cash') },
            { value: 'paypal', label: 'PayPal' },
            { value: 'sepa', label: t('invoices.paid.sepa', 'Direct debit') },
            { value: 'other', label: t('invoices.paid.other', 'Another way') },
          ]}
          onChange={(method) => set({ paymentMethod: method })}
        />
        {paymentMethod === 'cash' && (
          <CashRegisterField
            document={invoice}
            value={registerId}
            onChange={(id) => set({ registerId: id })}
          />
        )}
        <TextField
          label={t('invoices.paid.note', 'Note')}
          value={reference}
          onChange={(text) => set({ reference: text })}
        />
        {dunningStage > 0 && isWhole && (
          <Select
            className={mahnungSettlement === 'partial' ? '' : 'whole'}
            label={t('invoices.paid.dunning', 'Fees of the reminders')}
            value={mahnungSettlement}
            options={[
              { value: 'full', label: t('invoices.paid.dunningFull', 'Paid too') },
              { value: 'partial', label: t('invoices.paid.dunningPart', 'Paid in part') },
              { value: 'principal_only', label: t('invoices.paid.dunningNone', 'Not paid') },
            ]}
            onChange={(settlement) => set({ mahnungSettlement: settlement })}
          />
        )}
        {dunningStage > 0 && isWhole && mahnungSettlement === 'partial' && (
          <AmountField
            label={t('invoices.paid.partOfFees', 'So much of the fees')}
            suffix={currency}
            value={partOfFees || null}
            onChange={(value) => set({ partOfFees: Math.max(0, value ?? 0) })}
          />
        )}
      </div>
    </FormDialog>
  )
}
