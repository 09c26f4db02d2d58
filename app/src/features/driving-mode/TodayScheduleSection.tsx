import type { AgendaStop } from '@/data/agenda'
import type { Translate } from '@/i18n'
import { StopRow } from './StopRow'

interface TodayScheduleSectionProps {
  items: readonly AgendaStop[]
  nextId?: string | undefined
  t: Translate
}

export function TodayScheduleSection({ items, nextId, t }: TodayScheduleSectionProps) {
  return (
    <section className="ui-card drive-card">
      <h2>{t('drivingMode.schedule.title', "Today's schedule")}</h2>
      <p className="secondary">
        {t('drivingMode.schedule.subtitle', 'Where you need to be today, across all projects')}
      </p>
      {items.length ? (
        <ul>
          {items.map((stop) => (
            <StopRow key={stop.id} stop={stop} isNext={stop.id === nextId} t={t} />
          ))}
        </ul>
      ) : (
        <p className="drive-empty">{t('drivingMode.schedule.empty', 'Nothing scheduled today')}</p>
      )}
    </section>
  )
}
