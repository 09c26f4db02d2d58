import { updateProject } from '@/core/projects'
import { updateSingle, useSingle } from '@/core/records'
import { type InsuranceSource, insuranceSources } from '@/data/insurance'
import { sourceLabel } from '@/data/insurance/statusLabel'
import { preferences } from '@/data/records/preferences'
import { useTranslation } from '@/i18n'
import { Button, ToggleSwitch } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { getCurrencySign } from '@/shared/utils/currency'
import { numberFormat } from '@/shared/utils/numberFormat'
import type { Project } from '@/types'

type Fields = { enabled?: boolean; ratePercent?: number | null; estimatedValue?: number | null }

const isPercent = (value: number | null) => value === null || (value >= 0 && value <= 100)

/** Which gear counts, and what its insurance costs. */
export function InsuranceFields({ project }: { project: Project }) {
  const { t, locale } = useTranslation()
  const rateOfAll = useSingle(preferences).insuranceRatePercent
  const settings = project.settings?.insuranceSettings
  const set = (source: InsuranceSource, fields: Fields) =>
    updateProject(
      project.id,
      (current) => {
        const before = current.settings?.insuranceSettings
        const of = { enabled: true, ...before?.[source], ...fields }
        return {
          ...current,
          settings: { ...current.settings, insuranceSettings: { ...before, [source]: of } },
        }
      },
      {
        actionDescription: t('insurance.undo', 'Edit insurance'),
        historyKey: `insurance/${source}/${Object.keys(fields).join()}`,
      },
    )
  return (
    <div className="fields">
      {insuranceSources.map((source) => {
        const isOn = settings?.[source]?.enabled !== false
        const rate = settings?.[source]?.ratePercent ?? null
        // The rate for all projects is one of costs: a percentage of a rental is a fortune of a camera.
        const isOfValue = source === 'rental' && !!settings?.rental?.estimatedValue
        return (
          <fieldset key={source}>
            <ToggleSwitch
              label={sourceLabel(source, t)}
              checked={isOn}
              onChange={() => set(source, { enabled: !isOn })}
            />
            {isOn && source === 'rental' && (
              <AmountField
                label={t('insurance.estimate', 'Estimated value')}
                suffix={getCurrencySign(locale)}
                value={settings?.rental?.estimatedValue ?? null}
                onChange={(value) => (value ?? 0) >= 0 && set('rental', { estimatedValue: value })}
              />
            )}
            {isOn && source !== 'subrental' && (
              <AmountField
                label={t('insurance.rate', 'Rate')}
                suffix="%"
                placeholder={rateOfAll && !isOfValue ? numberFormat(locale).format(rateOfAll) : '–'}
                value={rate}
                onChange={(value) => isPercent(value) && set(source, { ratePercent: value })}
              />
            )}
            {isOn && !isOfValue && rate !== null && rate !== rateOfAll && source !== 'subrental' && (
              <Button
                data-edits
                size="sm"
                variant="quiet"
                onClick={() => updateSingle(preferences, (all) => ({ ...all, insuranceRatePercent: rate }))}
              >
                {t('insurance.rateForAll', 'Use in all projects without a rate')}
              </Button>
            )}
          </fieldset>
        )
      })}
    </div>
  )
}
