import { groupBy } from '@common/groupBy'
import { toDay } from '@common/wallTime'
import { type ReactNode, useMemo, useState } from 'react'
import { useNavigate } from 'react-router'
import { type CalendarEntry, calendarColorOf } from '@/data/calendar'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { formatDateSpan } from '@/shared/utils/dates'
import type { Project } from '@/types'
import { inColor } from '../inColor'
import './CalendarAside.css'

interface CalendarAsideProps {
  entries: readonly CalendarEntry[]
  projects: readonly Project[]
  today: number
  children: ReactNode
}

const lookAhead = 30
/** How many entries stand beside a month at first. */
const shownAtFirst = 8

function findUpcoming(entries: readonly CalendarEntry[], projects: readonly Project[], today: number) {
  const schedules = groupBy(
    entries.filter(({ source }) => source === 'schedule'),
    ({ projectId }) => projectId,
  )
  return projects
    .flatMap((project) => {
      const events = schedules.get(project.id) ?? []
      const ahead = events.filter(({ last }) => last >= today)
      const next = Math.min(...ahead.map(({ first }) => Math.max(first, today)))
      return next <= today + lookAhead ? [{ project, events, next }] : []
    })
    .sort((a, b) => a.next - b.next)
}

/** What is on now or soon, and how to read and use the calendar. */
export function CalendarAside({ entries, projects, today, children }: CalendarAsideProps) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const [isWhole, setIsWhole] = useState(false)
  const upcoming = useMemo(() => findUpcoming(entries, projects, today), [entries, projects, today])
  return (
    <aside className="cal-aside" aria-label={t('calendar.overview', 'Overview')}>
      {children}
      <section className="ui-card cal-upcoming">
        <h2>{t('calendar.upcomingProjects', 'Upcoming Projects')}</h2>
        <p className="muted">{t('calendar.next30Days', 'Next 30 days')}</p>
        {upcoming.slice(0, isWhole ? undefined : shownAtFirst).map(({ project, events, next }) => (
          <UpcomingProject
            key={project.id}
            project={project}
            events={events}
            days={next - today}
            onClick={() => void navigate(`/project/${project.id}`)}
          />
        ))}
        {!isWhole && upcoming.length > shownAtFirst && (
          <Button variant="quiet" size="sm" onClick={() => setIsWhole(true)}>
            {t('calendar.allUpcoming', 'Show all {count}', { count: upcoming.length })}
          </Button>
        )}
        {!upcoming.length && (
          <p className="secondary">
            {t('calendar.noUpcomingProjects', 'No upcoming projects in the next 30 days')}
          </p>
        )}
      </section>
      <section className="cal-legend">
        <div>
          <i className="tall" />
          {t('calendar.legend.shooting', 'Shooting, with its day')}
        </div>
        <div>
          <i className="low" />
          {t('calendar.legend.low', 'Prep, return, travel')}
        </div>
        <div>
          <i className="gear" />
          {t('calendar.legend.gear', 'Gear: rental, maintenance')}
        </div>
      </section>
      <section className="cal-tips">
        <h2>{t('calendar.tips.title', 'Tips')}</h2>
        <ul>
          <li>
            {t('calendar.tips.clickProject', 'Click an event to open it. “Open project” leads on from there')}
          </li>
          <li>{t('calendar.tips.export', 'Export all events to sync with Google/Outlook')}</li>
          <li>{t('calendar.tips.conflicts', 'Conflicts are highlighted in amber')}</li>
        </ul>
      </section>
    </aside>
  )
}

interface UpcomingProjectProps {
  project: Project
  events: readonly CalendarEntry[]
  days: number
  onClick: () => void
}

function UpcomingProject({ project, events, days, onClick }: UpcomingProjectProps) {
  const { t, tPlural } = useTranslation()
  const first = Math.min(...events.map((event) => event.first))
  const last = Math.max(...events.map((event) => event.last))
  const numbers = events.find((event) => event.source === 'schedule' && event.numbers)
  const shootDays = numbers?.source === 'schedule' ? (numbers.numbers?.size ?? 0) : 0
  return (
    <button type="button" onClick={onClick}>
      <i className="dot" style={inColor(calendarColorOf(project))} />
      <b className="clip">{project.name || t('project.untitled', 'Untitled project')}</b>
      <small className="muted">
        {days === 0
          ? t('calendar.todayInText', 'today')
          : tPlural('calendar.inDays', days, { one: 'tomorrow', other: 'in {count} days' })}
      </small>
      <small className="muted">
        {formatDateSpan(toDay(first), toDay(last))}
        {shootDays > 0 &&
          `, ${tPlural('calendar.shootDays', shootDays, { one: '{count} shoot day', other: '{count} shoot days' })}`}
      </small>
    </button>
  )
}
