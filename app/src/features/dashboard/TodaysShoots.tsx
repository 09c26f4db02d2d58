import { ChevronRight } from 'lucide-react'
import { type CSSProperties, useMemo } from 'react'
import { Link } from 'react-router'
import { findShootDay, isLiveProject, projectColorValue } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { useToday } from '@/shared/hooks/ui/useToday'
import type { Project } from '@/types'
import './TodaysShoots.css'

/** What is shot today, on top whatever the order and the folder of its project. */
export function TodaysShoots({ projects }: { projects: readonly Project[] }) {
  const { t } = useTranslation()
  const today = useToday()
  const live = useMemo(() => projects.filter(isLiveProject), [projects])
  const shoots = useMemo(
    () =>
      live.flatMap((project) => {
        const shootDay = findShootDay(project, today)
        return shootDay ? [{ project, ...shootDay }] : []
      }),
    [live, today],
  )
  // The card of a single project is on top anyway.
  if (!shoots.length || live.length < 2) return null
  return (
    <ul className="todays-shoots">
      {shoots.map(({ project: { id, name, client, color }, day, total }) => (
        <li key={id}>
          <Link
            to={`/project/${id}`}
            className="ui-card"
            style={{ '--p': projectColorValue(color) } as CSSProperties}
          >
            <span className="caps">{t('dashboard.today', 'Today')}</span>
            <b className="clip">{name || t('project.untitled', 'Untitled project')}</b>
            <span className="muted clip grow">{client}</span>
            <span className="day">{t('navigation.shootDay', 'Day {day} of {total}', { day, total })}</span>
            <ChevronRight />
          </Link>
        </li>
      ))}
    </ul>
  )
}
