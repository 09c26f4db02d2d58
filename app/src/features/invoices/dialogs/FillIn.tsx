import type { ReactNode } from 'react'
import type { Issuer } from '@/data/companies'
import type { Missing } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { TextField } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { FillInSection, SellerFields } from '@/shared/components/sales'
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
    <FillInSection icon={words.icon} title={words.title}>
      {fields[what]}
    </FillInSection>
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
