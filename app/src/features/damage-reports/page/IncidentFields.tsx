import {
  damageSeverities,
  damageTypeName,
  damageTypes,
  severityName,
  textLimits,
} from '@/data/damage-reports'
import { useTranslation } from '@/i18n'
import { Field, Segmented, TextArea, TextField } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { MomentField } from '@/shared/components/DayField'
import { getUserCurrency } from '@/shared/utils/currency'
import { fromDatetimeLocalValue, toDatetimeLocalValue } from '@/shared/utils/dates'
import { currencyUnit } from '@/shared/utils/readAmount'
import type { DamageReportModel } from './useDamageReport'

/** What happened, when and where, and what it will cost. */
export function IncidentFields({ model: { report, canEdit, set } }: { model: DamageReportModel }) {
  const { t } = useTranslation()
  const { damage_type = 'damaged', severity = 'minor', estimated_repair_cost: cost } = report
  const typeLabel = t('damageReports.field.type', 'Kind')
  const severityLabel = t('damageReports.field.severity', 'Extent')
  return (
    <fieldset disabled={!canEdit}>
      <legend className="sr-only">{t('damageReports.what', 'What happened')}</legend>
      <Field label={typeLabel}>
        {() => (
          <Segmented
            label={typeLabel}
            value={damage_type}
            onChange={(next) => set({ damage_type: next })}
            segments={damageTypes.map((value) => ({ value, label: damageTypeName(t, value) }))}
          />
        )}
      </Field>
      <Field label={severityLabel}>
        {() => (
          <Segmented
            label={severityLabel}
            value={severity}
            onChange={(next) => set({ severity: next })}
            segments={damageSeverities.map((value) => ({ value, label: severityName(t, value) }))}
          />
        )}
      </Field>
      <MomentField
        label={t('damageReports.field.date', 'When')}
        value={toDatetimeLocalValue(report.incident_date)}
        onChange={(value) => {
          const incident_date = fromDatetimeLocalValue(value)
          if (incident_date) set({ incident_date })
        }}
      />
      <TextField
        label={t('damageReports.field.place', 'Where')}
        maxLength={textLimits.location}
        value={report.location}
        onChange={(location) => set({ location })}
      />
      <TextArea
        className="whole"
        label={t('damageReports.what', 'What happened')}
        rows={4}
        maxLength={textLimits.description}
        value={report.description ?? ''}
        onChange={(description) => set({ description })}
      />
      <AmountField
        label={t('damageReports.field.cost', 'Estimated cost')}
        suffix={currencyUnit(report.currency || getUserCurrency())}
        value={cost}
        onChange={(value) => set({ estimated_repair_cost: value === null ? null : Math.abs(value) })}
      />
      <TextField
        label={t('damageReports.field.police', 'Police report number')}
        value={report.police_report_number}
        onChange={(police_report_number) => set({ police_report_number })}
      />
    </fieldset>
  )
}
