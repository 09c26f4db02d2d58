import { useId } from 'react'
import type { RateRules } from '@/data/time-tracking'
import type { Translate } from '@/i18n'
import { NumberInput } from '@/shared/components'

interface OffDayRateProps {
  form: Pick<RateRules, 'offDayRatePercent'>
  setField: (field: 'offDayRatePercent', value: number) => void
  t: Translate
}

/** What a day off on location pays. */
export function OffDayRate({ form, setField, t }: OffDayRateProps) {
  const id = useId()
  return (
    <fieldset>
      <legend>{t('timeTracking.project.offDayRate', 'Off Day Rate')}</legend>
      <p className="muted">
        {t(
          'timeTracking.project.offDayRateHint',
          'An Off day records no working hours but can still be paid a share of your full day rate (e.g. a held-over day on a distant location). Set 0 % for an unpaid day off.',
        )}
      </p>
      <div className="off-day">
        <label htmlFor={id}>{t('timeTracking.project.offDayRateLabel', 'Charge')}</label>
        <span className="ui-field">
          <NumberInput
            id={id}
            min={0}
            max={200}
            value={form.offDayRatePercent}
            onChange={({ target }) =>
              setField(
                'offDayRatePercent',
                Math.min(200, Math.max(0, Number.parseInt(target.value, 10) || 0)),
              )
            }
          />
        </span>
        {t('timeTracking.project.offDayRateOfDayRate', '% of the day rate')}
      </div>
    </fieldset>
  )
}
