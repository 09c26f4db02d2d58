import { groupBy } from '@common/groupBy'
import { Link } from 'react-router'
import { type CalendarEntry, calendarColorOf } from '@/data/calendar'
import { useTranslation } from '@/i18n'
import { EmptyState } from '@/shared/components'
import { monthFrom, weekOf } from '@/shared/utils/calendarDays'
import type { Project } from '@/types'
import type { ClashDays } from '../clashPicture'
import { inColor } from '../inColor'
import { Timeline } from './Timeline'

interface ProjectsTimelineProps {
  entries: readonly CalendarEntry[]
  projects: readonly Project[]
  day: number
  today: number
  clashes: ClashDays
  onOpen: (entry: CalendarEntry) => void
  onMove: (entry: CalendarEntry, days: number) => void
}

/** Days in view: a quarter of a year. */
const length = 13 * 7

/** The schedules of all projects, one below the other. */
export function ProjectsTimeline({ entries, projects, day, ...common }: ProjectsTimelineProps) {
  const { t } = useTranslation()
  const first = weekOf(monthFrom(day))
  const near = entries.filter(
    (entry) => entry.source === 'schedule' && entry.last >= first && entry.first < first + length,
  )
  const schedules = groupBy(near, ({ projectId }) => projectId)
  const startOf = ({ id }: Project) => Math.min(...(schedules.get(id) ?? []).map((entry) => entry.first))
  const shown = projects.filter(({ id }) => schedules.has(id)).sort((a, b) => startOf(a) - startOf(b))
  if (!shown.length) {
    return (
      <EmptyState
        isOfRecords
        illustration="calendar"
        title={t('calendar.timeline.empty', 'No shoots in these months')}
        description={t('calendar.list.emptyText', 'Shoots that you plan and events that you add stand here.')}
      />
    )
  }
  return (
    <Timeline
      {...common}
      first={first}
      length={length}
      rows={shown.map((project) => ({
        id: project.id,
        name: (
          <Link to={`/project/${project.id}`}>
            <i className="dot" style={inColor(calendarColorOf(project))} />
            <span className="clip">{project.name || t('project.untitled', 'Untitled project')}</span>
          </Link>
        ),
        entries: schedules.get(project.id) ?? [],
        colorOf: ({ color }) => color,
      }))}
    />
  )
}
