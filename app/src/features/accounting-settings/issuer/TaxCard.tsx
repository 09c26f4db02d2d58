import { useEffect } from 'react'
import { useIssuer, useSharesTaxpayer } from '@/core/companies'
import { vatChangesAfter } from '@/core/companies/vatChanges'
import { loadRecords } from '@/core/records'
import { needsTaxNumber, readVatChanges } from '@/data/companies'
import { invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { TextField, ToggleSwitch } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { SettingsCard } from '@/shared/components/SettingsCard'
import { useTaxTreatmentName } from '@/shared/components/sales'
import type { IssuerForm } from '@/shared/hooks/documents/useIssuerForm'
import type { Draft } from '@/shared/hooks/forms/useDraft'
import { Fields } from '../Fields'

export function TaxCard({ form: { field, values, set } }: { form: Draft<IssuerForm> }) {
  const { t } = useTranslation()
  const treatmentName = useTaxTreatmentName()
  const sharesTaxpayer = useSharesTaxpayer()
  const asksNumber = needsTaxNumber(useIssuer())
  const { isKleinunternehmer: isSmallBusiness, vatChanges } = values
  const { since, earlier } = readVatChanges({ isSmallBusiness, vatChanges })
  // The switch asks them, and whoever presses it may leave at once.
  useEffect(() => void loadRecords(invoices), [])
  const change = async () => {
    const changes = await vatChangesAfter({ isSmallBusiness, vatChanges })
    set({ isKleinunternehmer: !isSmallBusiness, vatChanges: changes })
  }
  const changeDay = (day: string) =>
    set({ vatChanges: day ? [...earlier, { day, wasSmallBusiness: !isSmallBusiness }] : earlier })
  return (
    <SettingsCard
      title={t('accounting.issuer.tax', 'Tax')}
      text={asksNumber && t('accounting.issuer.taxText', 'An invoice needs one of the two numbers.')}
    >
      <Fields>
        <TextField
          label={t('accounting.issuer.taxNumber', 'Tax number')}
          placeholder="20/418/07263"
          autoComplete="off"
          {...field('steuernummer')}
        />
        <TextField
          label={t('accounting.issuer.vatId', 'VAT ID')}
          placeholder="DE123456789"
          autoComplete="off"
          {...field('ustIdNr')}
        />
        <TextField
          label={t('accounting.issuer.taxOffice', 'Tax office')}
          autoComplete="off"
          {...field('finanzamt')}
        />
      </Fields>
      <div className="settings-row">
        <ToggleSwitch
          label={
            <>
              {treatmentName('kleinunternehmer')}
              <small className="muted">
                {t('accounting.issuer.smallBusinessText', 'New invoices charge no VAT and say why.')}
                {sharesTaxpayer &&
                  ` ${t('accounting.issuer.oneTaxpayer', 'All businesses that you run alone are small ones, or none: their sales count together.')}`}
              </small>
            </>
          }
          checked={isSmallBusiness}
          onChange={() => void change()}
        />
      </div>
      <Fields>
        <DayField
          label={
            isSmallBusiness
              ? t('accounting.issuer.smallSince', 'Small business since')
              : t('accounting.issuer.vatSince', 'With VAT since')
          }
          hint={t(
            'accounting.issuer.sinceText',
            'What was done or bought before that day keeps its tax. Leave it empty if it has always been so.',
          )}
          value={since}
          onChange={changeDay}
        />
      </Fields>
    </SettingsCard>
  )
}
