import { useRecords } from '@/core/records'
import { surchargesOfAgreement } from '@/data/quotes'
import { customAgreements } from '@/data/records/customAgreements'
import type { QuoteCrewLine } from '@/data/records/customerQuotes'
import { builtInAgreements } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { Select } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { Fold } from '@/shared/components/Fold'
import { formatQuantity } from '@/shared/utils/quantity'

type Model = NonNullable<QuoteCrewLine['surchargeModel']>

interface CrewSurchargesProps {
  crew: QuoteCrewLine
  disabled: boolean
  onChange: (model: Model | null) => void
}

/** What longer and later hours of somebody cost. The timesheet of the project begins with it. */
export function CrewSurcharges({ crew, disabled, onChange }: CrewSurchargesProps) {
  const { t } = useTranslation()
  const own = useRecords(customAgreements)
  const { surchargeModel } = crew
  const { kind = 'simple', agreementId = '' } = surchargeModel ?? {}
  const agreement = kind === 'agreement' ? agreementId : ''
  const percent = (
    field: 'overtimePercent' | 'nightPercent' | 'sundayPercent' | 'holidayPercent',
    label: string,
  ) => (
    <AmountField
      label={label}
      suffix="%"
      placeholder={t('invoices.lines.noDiscount', 'None')}
      value={surchargeModel?.[field]}
      format={formatQuantity}
      disabled={disabled}
      onChange={(value) =>
        onChange({
          ...surchargeModel,
          kind: 'simple',
          [field]: value === null ? undefined : Math.max(0, value),
        })
      }
    />
  )
  return (
    <Fold title={t('quotes.crew.surcharges', 'Surcharges')}>
      <div className="surcharges">
        <Select
          label={t('timeTracking.project.agreement', 'Agreement')}
          value={agreement}
          disabled={disabled}
          options={[
            { value: '', label: t('quotes.crew.ownPercents', 'Own percentages') },
            ...builtInAgreements.map(({ id, name, country }) => ({
              value: id,
              label: name,
              detail: country,
            })),
            ...own.map(({ id, name }) => ({
              value: id,
              label: name || t('timeTracking.agreement.unnamed', 'Own agreement'),
            })),
          ]}
          onChange={(id) =>
            onChange(
              id
                ? {
                    ...surchargesOfAgreement([...builtInAgreements, ...own].find((one) => one.id === id)),
                    kind: 'agreement',
                    agreementId: id,
                  }
                : { ...surchargeModel, kind: 'simple' },
            )
          }
        />
        {!agreement && (
          <>
            {percent('overtimePercent', t('quotes.settings.overtime', 'Overtime'))}
            {percent('nightPercent', t('quotes.settings.night', 'Night'))}
            {percent('sundayPercent', t('quotes.settings.sunday', 'Sunday'))}
            {percent('holidayPercent', t('quotes.settings.holiday', 'Holiday'))}
          </>
        )}
      </div>
    </Fold>
  )
}
