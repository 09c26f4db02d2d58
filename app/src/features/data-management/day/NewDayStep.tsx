import { useState } from 'react'
import { shootDayNow, shootDayNumberOn, useShootingDays } from '@/core/data-management'
import type { DataProject } from '@/data/records/dataProjects'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { formatWeekday } from '@/shared/utils/dates'
import { useNewDay } from './useNewDay'
import './NewDayStep.css'

interface NewDayStepProps {
  dataProject: DataProject
  onDay: (id: string) => void
}

/** A new shooting day, or one of those that there are. */
export function NewDayStep({ dataProject, onDay }: NewDayStepProps) {
  const { t, locale } = useTranslation()
  const days = useShootingDays(dataProject.id)
  const startDay = useNewDay(dataProject)
  const [date, setDate] = useState(() => shootDayNow(dataProject))
  const known = days.find((day) => day.date === date)
  return (
    <section className="ui-card new-day">
      <div className="line">
        <DayField label={t('dataManagement.day.date', 'Date')} value={date} onChange={setDate} />
        <Button
          variant="primary"
          disabled={!date}
          onClick={() => {
            const day = startDay(date)
            if (day) onDay(day.id)
          }}
        >
          {known
            ? t('dataManagement.day.open', 'Open day {number}', { number: known.shootDayNumber })
            : t('dataManagement.day.start', 'Start day {number}', {
                number: date ? shootDayNumberOn(dataProject, date) : '',
              })}
        </Button>
      </div>
      {days.length > 0 && (
        <ul>
          {[...days].reverse().map((day) => (
            <li key={day.id}>
              <Button variant="link" onClick={() => onDay(day.id)}>
                {t('dataManagement.dayNumber', 'Day {number}', { number: day.shootDayNumber })}
              </Button>{' '}
              <span className="muted">{formatWeekday(day.date, locale)}</span>
            </li>
          ))}
        </ul>
      )}
    </section>
  )
}
