import { useBankRecords } from '@/core/banking/bankBooks'
import { leftOfPayment } from '@/core/invoices'
import { useTranslation } from '@/i18n'
import { ButtonLink, Notice } from '@/shared/components'
import { formatCurrency } from '@/shared/utils/currency'

interface PaymentNoticeProps {
  paymentId: string
  /** What the draft comes to, in `currency`. */
  total: number
  currency: string
}

/** A draft that was made from a payment says how far that will pay it: other documents may have got some of it since. */
export function PaymentNotice({ paymentId, total, currency }: PaymentNoticeProps) {
  const { t } = useTranslation()
  const bank = useBankRecords(true)
  if (!bank) return null
  const left = leftOfPayment(paymentId)
  return (
    <Notice
      actions={
        <ButtonLink size="sm" to={`/accounting/banking?focus=payment:${paymentId}`}>
          {t('invoices.fromPayment.show', 'Show payment')}
        </ButtonLink>
      }
    >
      {left >= total
        ? t(
            'invoices.fromPayment.text',
            'The money is here already: once this invoice is finalized, it counts as paid.',
          )
        : left > 0
          ? t(
              'invoices.fromPayment.part',
              '{amount} is here already, and counts as paid once this invoice is finalized.',
              { amount: formatCurrency(left, currency) },
            )
          : t(
              'invoices.fromPayment.gone',
              'The payment from which this was made belongs to another document by now.',
            )}
    </Notice>
  )
}
