import { memo } from 'react'
import { fieldsOfSeller, mayChangeSeller } from '@/core/invoices'
import { PAYMENT_TERMS } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { Select, TextField } from '@/shared/components'
import { CompanyField } from '@/shared/components/CompanyField'
import { DayField } from '@/shared/components/DayField'
import { CurrencySelect } from '@/shared/components/sales'
import type { InvoiceModel } from './useInvoiceModel'
import { useTermsName } from './useTermsName'
import './TermsFields.css'

const longestReference = 64

interface FieldProps<Value> {
  value: Value
  disabled?: boolean
  onChange: (value: Value) => void
}

export function PaymentTermsSelect({ value, disabled, onChange }: FieldProps<string>) {
  const { t } = useTranslation()
  const termsName = useTermsName()
  return (
    <Select
      label={t('invoices.editor.paymentTerms.label', 'Payment terms')}
      value={value}
      disabled={disabled}
      options={PAYMENT_TERMS.map((preset) => ({ value: preset, label: termsName(preset) }))}
      onChange={onChange}
    />
  )
}

export function CustomerReferenceField({ value = '', disabled, onChange }: FieldProps<string | undefined>) {
  const { t } = useTranslation()
  return (
    <TextField
      label={t('invoices.editor.customerReference.label', 'Customer reference / PO')}
      labelEnd={value.length > longestReference / 2 && `${value.length}/${longestReference}`}
      placeholder={t('invoices.editor.customerReference.placeholder', 'e.g. PO-2026-0123')}
      value={value}
      disabled={disabled}
      onChange={(text) => onChange(text.slice(0, longestReference))}
    />
  )
}

interface ServiceDaysProps {
  invoice: Invoice
  disabled?: boolean
  onChange: (days: Partial<Pick<Invoice, 'leistungsdatumStart' | 'leistungsdatumEnd'>>) => void
}

/** Fields for the days on which the work was done. */
export function ServiceDays({ invoice, disabled, onChange }: ServiceDaysProps) {
  const { t } = useTranslation()
  const { leistungsdatumStart: start, leistungsdatumEnd: end } = invoice
  return (
    <>
      <DayField
        name="serviceDate"
        label={t('invoices.terms.serviceFrom', 'Service from')}
        value={start ?? ''}
        disabled={disabled}
        onChange={(day) => onChange({ leistungsdatumStart: day || null })}
      />
      <DayField
        label={t('invoices.terms.serviceTo', 'to')}
        value={end ?? ''}
        min={start ?? undefined}
        disabled={disabled}
        onChange={(day) => onChange({ leistungsdatumEnd: day || start || null })}
      />
    </>
  )
}

interface TermsFieldsProps {
  model: Pick<InvoiceModel, 'invoice' | 'isReadOnly' | 'set' | 'change'>
}

const shown = [
  'invoiceDate',
  'dueDate',
  'paymentTermsPreset',
  'customerReference',
  'leistungsdatumStart',
  'leistungsdatumEnd',
  'currency',
  'companyId',
] as const

const hasPrices = ({ lineItems = [] }: Invoice) => lineItems.some(({ unitPrice }) => unitPrice)

/** The dates of an invoice: written, worked and due. A typed price doesn't draw them anew. */
export const TermsFields = memo(function TermsFields({ model }: TermsFieldsProps) {
  const { invoice, isReadOnly, set, change } = model
  const { t } = useTranslation()
  const { paymentTermsPreset: preset = 'net14' } = invoice
  const disabled = isReadOnly
  return (
    <div className="invoice-terms">
      <DayField
        name="invoiceDate"
        label={t('invoices.terms.date', 'Invoice date')}
        value={invoice.invoiceDate}
        disabled={disabled}
        onChange={(invoiceDate) => set({ invoiceDate })}
      />
      <PaymentTermsSelect
        value={preset}
        disabled={disabled}
        onChange={(paymentTermsPreset) => set({ paymentTermsPreset })}
      />
      {preset === 'custom' && (
        <DayField
          label={t('invoices.terms.due', 'Due')}
          value={invoice.dueDate ?? ''}
          disabled={disabled}
          onChange={(dueDate) => set({ dueDate: dueDate || null })}
        />
      )}
      <ServiceDays invoice={invoice} disabled={disabled} onChange={set} />
      <CurrencySelect
        value={invoice.currency}
        hasPrices={hasPrices(invoice)}
        disabled={disabled}
        onChange={(currency) => set({ currency })}
      />
      {mayChangeSeller(invoice) && (
        <CompanyField
          document={invoice}
          disabled={disabled}
          onChange={(companyId) => change((current) => fieldsOfSeller(current, companyId))}
        />
      )}
      <CustomerReferenceField
        value={invoice.customerReference ?? ''}
        disabled={disabled}
        onChange={(customerReference) => set({ customerReference: customerReference || null })}
      />
    </div>
  )
}, isSame)

function isSame({ model: before }: TermsFieldsProps, { model }: TermsFieldsProps): boolean {
  const { isReadOnly, set, invoice } = model
  const isUnchanged =
    before.isReadOnly === isReadOnly &&
    before.set === set &&
    hasPrices(before.invoice) === hasPrices(invoice) &&
    mayChangeSeller(before.invoice) === mayChangeSeller(invoice)
  return isUnchanged && shown.every((field) => before.invoice[field] === invoice[field])
}
