import { roundMoney } from '@common/money'
import { useState } from 'react'
import { payInvoice } from '@/core/invoices'
import { offerUndo, useLoaded } from '@/core/records'
import { earlyPaymentOf } from '@/data/banking'
import { demandedFees } from '@/data/dunning'
import { openAmountOf } from '@/data/invoices'
import { type Invoice, invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { Button, FormDialog, Select, TextField } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { CashRegisterField, useCashRegisters } from '@/shared/components/CashRegisterField'
import { DayField } from '@/shared/components/DayField'
import { formatSum } from '@/shared/components/sales'
import { useIsChanged } from '@/shared/hooks/forms/useIsChanged'
import { useToday } from '@/shared/hooks/ui/useToday'
import { currencyUnit } from '@/shared/utils/readAmount'
import './PaidDialog.css'

interface Payment {
  amount: number | null
  paidAt: string
  paymentMethod: string
  registerId: string
  reference: string
}

/**
 * Notes what came in. Less than what is open leaves the rest to be paid, and what is above it pays fees of reminders:
 * with such fees the amount is nobody's guess.
 */
export function PaidDialog({ invoice, onClose }: { invoice: Invoice; onClose: () => void }) {
  const { t, locale } = useTranslation()
  const open = openAmountOf(invoice, useLoaded(invoices))
  const demanded = demandedFees(invoice)
  const today = useToday()
  const [payment, setPayment] = useState<Payment>({
    amount: demanded > 0 ? null : open,
    paidAt: today,
    paymentMethod: 'bank_transfer',
    registerId: useCashRegisters(invoice)[0]?.id ?? '',
    reference: '',
  })
  const isChanged = useIsChanged(payment)
  const set = (fields: Partial<typeof payment>) => setPayment((before) => ({ ...before, ...fields }))
  const { currency = 'EUR', dunningStage = 0 } = invoice
  const { amount, paidAt, paymentMethod, registerId, reference } = payment
  const paid = amount ?? 0
  const fees = Math.min(demanded, Math.max(0, roundMoney(paid - open)))
  const mahnungSettlement = fees ? (fees < demanded ? 'partial' : 'full') : 'principal_only'
  // Who pays early may keep the discount, and owes nothing more.
  const early = earlyPaymentOf(invoice, paidAt, open)
  const discount = early && amount === early.amount ? early.discount : 0
  const rest = Math.max(0, open - paid - discount)
  // Until somebody says what came in, it may be all of it.
  const isWhole = amount === null || rest < 0.005
  const sums = [
    early && !demanded && { name: t('invoices.paid.full', 'In full'), sum: open },
    demanded > 0 && { name: t('invoices.paid.alone', 'Invoice alone'), sum: open },
    early && { name: t('invoices.paid.early', 'With Skonto'), sum: early.amount },
    demanded > 0 && { name: t('invoices.paid.withFees', 'With fees'), sum: roundMoney(open + demanded) },
  ].filter((sum) => !!sum)
  const save = () => {
    if (!(paid > 0) || !paidAt) return false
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
        ...((!isWhole || discount) && { amount: paid }),
        ...(discount && { discount }),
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
      disabledReason={amount === null ? t('invoices.paid.noAmount', 'Write what came in.') : undefined}
      summary={
        amount !== null &&
        (isWhole
          ? discount > 0
            ? t('invoices.paid.kept', '{amount} {currency} Skonto', {
                amount: formatSum(discount, locale),
                currency: currencyUnit(currency),
              })
            : fees > 0 &&
              t('invoices.paid.ofFees', '{amount} {currency} of it are fees', {
                amount: formatSum(fees, locale),
                currency: currencyUnit(currency),
              })
          : t('invoices.paid.rest', '{amount} {currency} stay open', {
              amount: formatSum(rest, locale),
              currency: currencyUnit(currency),
            }))
      }
      onClose={onClose}
    >
      {sums.length > 0 && (
        <div className="paid-sums">
          {sums.map(({ name, sum }) => (
            <Button key={name} aria-pressed={amount === sum} onClick={() => set({ amount: sum })}>
              {name} <b>{formatSum(sum, locale)}</b>
            </Button>
          ))}
        </div>
      )}
      <div className="invoice-fields">
        <AmountField
          label={t('invoices.paid.amount', 'Amount')}
          suffix={currencyUnit(currency)}
          value={amount}
          error={amount !== null && !(amount > 0) && t('invoices.paid.noAmount', 'Write what came in.')}
          onChange={(value) => set({ amount: value })}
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
      </div>
    </FormDialog>
  )
}
