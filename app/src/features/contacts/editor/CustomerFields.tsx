import { useIssuer } from '@/core/companies'
import { PAYMENT_TERMS } from '@/data/invoices'
import { useTranslation } from '@/i18n'
import { Segmented, Select, TextField } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { Fold } from '@/shared/components/Fold'
import { LanguageChoice } from '@/shared/components/LanguageChoice'
import { usePaymentTermsName } from '@/shared/components/sales'
import { formatQuantity } from '@/shared/utils/quantity'
import type { ContactDraft } from './contactDraft'

interface CustomerFieldsProps {
  draft: ContactDraft
  onChange: (fields: Partial<ContactDraft>) => void
}

const longestReference = 64

/** What was agreed with a customer. New invoices and quotes begin with it; those that exist stay as they are. */
export function CustomerFields({ draft, onChange }: CustomerFieldsProps) {
  const { t } = useTranslation()
  const issuer = useIssuer()
  const termsName = usePaymentTermsName()
  const usual = t('contacts.customer.usual', 'As usual')
  const kind = t('contacts.customer.kind', 'Buys as')
  const language = t('contacts.customer.language', 'Language of papers')
  return (
    <div className="wide">
      <Fold title={t('contacts.customer.title', 'As a customer')}>
        <div className="customer">
          <div className="choice">
            <small className="secondary">{kind}</small>
            <Segmented
              label={kind}
              value={draft.customerType || 'business'}
              segments={[
                { value: 'business', label: t('contacts.customer.business', 'Business') },
                { value: 'consumer', label: t('contacts.customer.consumer', 'Private person') },
              ]}
              onChange={(customerType) => onChange({ customerType })}
            />
          </div>
          <div className="choice">
            <small className="secondary">{language}</small>
            <LanguageChoice
              label={language}
              value={draft.customerLanguage || issuer.language}
              onChange={(customerLanguage) => onChange({ customerLanguage })}
            />
          </div>
          <Select
            label={t('invoices.editor.paymentTerms.label', 'Payment terms')}
            value={draft.paymentTerms}
            options={[
              { value: '', label: usual },
              ...PAYMENT_TERMS.filter((preset) => preset !== 'custom').map((preset) => ({
                value: preset as string,
                label: termsName(preset),
              })),
            ]}
            onChange={(paymentTerms) => onChange({ paymentTerms })}
          />
          <TextField
            label={t('invoices.editor.customerReference.label', 'Customer reference / PO')}
            value={draft.reference}
            maxLength={longestReference}
            autoComplete="off"
            onChange={(reference) => onChange({ reference })}
          />
          <TextField
            label={t('contacts.customer.number', 'Customer number')}
            value={draft.customerNumber}
            autoComplete="off"
            onChange={(customerNumber) => onChange({ customerNumber })}
          />
          <AmountField
            label={t('contacts.customer.discount', 'Discount on rentals')}
            suffix="%"
            placeholder={t('invoices.lines.noDiscount', 'None')}
            value={draft.discount}
            format={formatQuantity}
            onChange={(value) =>
              onChange({ discount: value === null ? null : Math.min(100, Math.max(0, value)) })
            }
          />
          <AmountField
            label={t('contacts.customer.markup', 'Markup on what others supply')}
            suffix="%"
            placeholder={usual}
            value={draft.markup}
            format={formatQuantity}
            onChange={(value) => onChange({ markup: value === null ? null : Math.max(0, value) })}
          />
        </div>
      </Fold>
    </div>
  )
}
