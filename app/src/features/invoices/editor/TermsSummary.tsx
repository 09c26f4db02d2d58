import { ChevronRight } from 'lucide-react'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { formatDate, formatDateSpan } from '@/shared/utils/dates'
import { useTermsName } from './useTermsName'

interface TermsSummaryProps {
  invoice: Invoice
  onOpen?: (() => void) | undefined
}

/** Days and terms in one line: on phones the way to their fields, on closed invoices all there is. */
export function TermsSummary({ invoice, onOpen }: TermsSummaryProps) {
  const { t } = useTranslation()
  const termsName = useTermsName()
  const { invoiceDate, leistungsdatumStart: start, leistungsdatumEnd: end, customerReference } = invoice
  const { paymentTermsPreset: terms = 'net14', dueDate } = invoice
  const service = formatDateSpan(start, end)
  const facts = [
    formatDate(invoiceDate),
    !invoice.isStorno &&
      !invoice.isCreditNote &&
      (terms === 'custom' && dueDate
        ? t('invoices.finalize.due', 'due {date}', { date: formatDate(dueDate) })
        : termsName(terms)),
    service && t('invoices.terms.service', 'service {days}', { days: service }),
    customerReference && t('invoices.terms.reference', 'ref. {reference}', { reference: customerReference }),
  ]
  const content = (
    <>
      <span className="grow">
        <b>{t('invoices.terms.title', 'Dates and terms')}</b>
        <span className="secondary">{facts.filter(Boolean).join(', ')}</span>
      </span>
      {onOpen && <ChevronRight aria-hidden="true" />}
    </>
  )
  return onOpen ? (
    <button type="button" className="terms" onClick={onOpen}>
      {content}
    </button>
  ) : (
    <section className="terms">{content}</section>
  )
}
