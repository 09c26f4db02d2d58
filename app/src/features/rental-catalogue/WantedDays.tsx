import { useTranslation } from '@/i18n'
import { DayField } from '@/shared/components/DayField'

export interface Days {
  /** "YYYY-MM-DD" */
  start: string
  end: string
}

/** Asks a visitor for the days on which gear has to be free. */
export function WantedDays({ days, onChange }: { days: Days; onChange: (days: Days) => void }) {
  const { t } = useTranslation()
  return (
    <fieldset className="wanted-days">
      <legend>{t('rentalCatalogue.freeOn', 'What is free on')}</legend>
      <DayField
        label={t('rentalCatalogue.firstDay', 'First day')}
        value={days.start}
        onChange={(start) => onChange({ start, end: days.end && days.end >= start ? days.end : start })}
      />
      <DayField
        label={t('rentalCatalogue.lastDay', 'Last day')}
        value={days.end}
        onChange={(end) => onChange({ ...days, end })}
      />
    </fieldset>
  )
}
