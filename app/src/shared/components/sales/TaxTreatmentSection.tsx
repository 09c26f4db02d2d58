/*
 * Lets people choose the tax treatment and, for those that isAbroad accepts, whether the paper is
 * about services or goods. The exemption note under the choice is worked out anew at each render
 * from the record, the buyer's country and the seller's country. Changes go out as patches, and
 * the record that comes back decides what is shown.
 */
import { exemptionNote } from '@common/sales/exemptionNote'
import { useIssuer } from '@/core/companies'
import { isAbroad, TAX_TREATMENTS } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { Select } from '..'
import { useTaxTreatmentName } from './taxTreatment'

export type TaxTerms = Pick<Invoice, 'taxTreatment' | 'intraCommunityKind' | 'customerSnapshot' | 'companyId'>

interface TaxTreatmentSectionProps {
  record: TaxTerms
  /** The seller says in the settings that they are a small business. */
  isSmallBusiness: boolean
  disabled: boolean | undefined
  onChange: (patch: Pick<TaxTerms, 'taxTreatment' | 'intraCommunityKind'>) => void
}

/** How a paper charges tax. Below stands, in the customer's language, why it charges none. */
export function TaxTreatmentSection({
  record,
  isSmallBusiness,
  disabled,
  onChange,
}: TaxTreatmentSectionProps) {
  const { t } = useTranslation()
  const { taxTreatment = 'standard', intraCommunityKind } = record
  const issuer = useIssuer(record)
  // A paper may have no customer yet, so the snapshot falls back to an empty object. The note is
  // then written in the issuer's language, as it is for a customer without one.
  const { countryCode: buyerCountry, customerLanguage = issuer.language } = record.customerSnapshot ?? {}
  const treatmentName = useTaxTreatmentName()
  // A treatment that is not allowed stays in the list, disabled and with a hint, so a paper that
  // already has it can still show it.
  const isAllowed = (treatment: string) => treatment !== 'kleinunternehmer' || isSmallBusiness
  // lawOf is the seller's country and buyerCountry the customer's; swapping them would ask for the
  // note under the wrong country's law.
  const note = exemptionNote(
    { taxTreatment, intraCommunityKind, buyerCountry, lawOf: issuer.countryCode },
    customerLanguage,
  )
  // Both keys change in one patch so that they stay in step. Going from standard to a treatment
  // abroad sets the kind to services, going from one abroad to another keeps goods if chosen, and
  // going back clears the kind with undefined.
  return (
    <>
      <Select
        label={t('invoices.editor.taxTreatment.heading', 'Tax treatment')}
        className="wide"
        value={taxTreatment}
        disabled={disabled}
        hint={note}
        options={TAX_TREATMENTS.map((value) => ({
          value,
          label: treatmentName(value),
          disabled: !isAllowed(value),
          ...(!isAllowed(value) && {
            detail: t('invoices.editor.taxTreatment.kleinunternehmerDisabled', 'enable in settings'),
          }),
        }))}
        onChange={(value) =>
          onChange({
            taxTreatment: value,
            intraCommunityKind: isAbroad(value) ? (intraCommunityKind ?? 'services') : undefined,
          })
        }
      />
      {isAbroad(taxTreatment) && (
        <Select
          label={t('invoices.tax.about', 'For')}
          value={intraCommunityKind ?? 'services'}
          disabled={disabled}
          options={[
            { value: 'services', label: t('invoices.tax.services', 'Services') },
            { value: 'goods', label: t('invoices.tax.goods', 'Goods') },
          ]}
          onChange={(value) => onChange({ intraCommunityKind: value })}
        />
      )}
    </>
  )
}
