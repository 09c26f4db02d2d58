import { useTranslation } from '@/i18n'
import { toIsoDay } from '@/shared/utils/dates'
import { firstTime, formatTime, TimeInput } from '../TimeInput'
import { DayField } from './DayField'

interface MomentFieldProps {
  label: string
  /** "YYYY-MM-DDTHH:mm" by the clocks of the place, or the empty text. */
  value: string | null | undefined
  onChange: (value: string) => void
  error?: string | false | null | undefined
}

/** A day and a time of day. Whoever chooses one of them finds a usual value in the other. */
export function MomentField({ label, value, onChange, error }: MomentFieldProps) {
  const { t } = useTranslation()
  const [day = '', time = ''] = (value ?? '').split('T')
  return (
    <div className="ui-moment">
      <DayField
        label={label}
        error={error}
        value={day}
        onChange={(next) => onChange(next && `${next}T${time || formatTime(firstTime)}`)}
      />
      <TimeInput
        label={t('ui.day.time', 'Time')}
        aria-label={t('ui.day.timeOf', '{name}: time', { name: label })}
        value={time.slice(0, 5)}
        onChange={(next) => next && onChange(`${day || toIsoDay()}T${next}`)}
      />
    </div>
  )
}
