import type { ReactNode } from 'react'
import type { Issuer } from '@/data/companies'
import type { Missing } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { TextField } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { IbanField } from '@/shared/components/IbanField'
import { useIssuerForm } from '@/shared/hooks/documents/useIssuerForm'
import { ServiceDays } from '../editor/TermsFields'
import type { MissingWords } from './useMissingWords'

/** What is filled in here. For all else the dialog leads to its place. */
export type FilledIn = 'serviceDate' | 'invoiceDate' | 'seller' | 'sellerVatId'

export const isFilledIn = (missing: Missing, issuer: Issuer, open: Issuer): boolean =>
  missing.what === 'serviceDate' ||
  missing.what === 'invoiceDate' ||
  // What a business says of itself goes into the books that are open.
  ((missing.what === 'seller' || missing.what === 'sellerVatId') &&
    !issuer.isAway &&
    issuer.companyId === open.companyId)

interface FillInProps {
  what: FilledIn
  words: MissingWords
  invoice: Invoice
  onChange: (fields: Partial<Invoice>) => void
}

/** Something that the law asks for, with its fields. They stay when they are filled in. */
export function FillIn({ what, words, invoice, onChange }: FillInProps) {
  const { t } = useTranslation()
  const fields: Readonly<Record<FilledIn, ReactNode>> = {
    serviceDate: <ServiceDays invoice={invoice} onChange={onChange} />,
    invoiceDate: (
      <DayField
        label={t('invoices.terms.date', 'Invoice date')}
        value={invoice.invoiceDate}
        onChange={(invoiceDate) => onChange({ invoiceDate })}
      />
    ),
    seller: <SellerFields />,
    sellerVatId: <SellerVatId />,
  }
  return (
    <section className="invoice-fill-in" aria-label={words.title}>
      <h3>
        <words.icon aria-hidden="true" />
        {words.title}
      </h3>
      <div className="fields">{fields[what]}</div>
    </section>
  )
}

function SellerVatId() {
  const { t } = useTranslation()
  const { field } = useIssuerForm()
  return (
    <TextField
      label={t('accounting.issuer.vatId', 'VAT ID')}
      placeholder="DE123456789"
      autoComplete="off"
      {...field('ustIdNr')}
    />
  )
}

/** Asks for one's own address, once, where it is needed first. */
function SellerFields() {
  const { t } = useTranslation()
  const { field, values, set } = useIssuerForm()
  return (
    <>
      <TextField
        className="whole"
        label={t('invoices.seller.name', 'Your name or that of your business')}
        autoComplete="organization"
        {...field('companyName')}
      />
      <TextField
        className="whole"
        label={t('accounting.issuer.street', 'Street and number')}
        autoComplete="street-address"
        {...field('street')}
      />
      <div className="place">
        <TextField
          label={t('accounting.issuer.postalCode', 'Postal code')}
          autoComplete="postal-code"
          {...field('postalCode')}
        />
        <TextField
          label={t('accounting.issuer.city', 'City')}
          autoComplete="address-level2"
          {...field('city')}
        />
        <TextField
          label={t('invoices.missing.taxNumber', 'Tax number or VAT ID')}
          placeholder="20/418/07263"
          autoComplete="off"
          value={values.steuernummer || values.ustIdNr}
          // A VAT ID begins with letters, a tax number never does.
          onChange={(number) =>
            set(
              /^\s*[a-z]/i.test(number)
                ? { ustIdNr: number, steuernummer: '' }
                : { steuernummer: number, ustIdNr: '' },
            )
          }
        />
      </div>
      <IbanField
        className="whole"
        placeholder={t('invoices.seller.iban', 'So that they can pay; may wait')}
        value={values.iban}
        onChange={set}
      />
      <small className="whole muted">
        {t('invoices.seller.later', 'Asked once. Later under Settings, Business details.')}
      </small>
    </>
  )
}
