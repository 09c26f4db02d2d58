/*
 * Lists the live projects that are shot today, each as a link with its day and the total. The
 * projects are first narrowed to live ones, then each is looked up with its own day from `dayOf`.
 * Nothing is drawn when none is shot or fewer than two are live.
 */
import { ChevronRight } from 'lucide-react'
import { type CSSProperties, useMemo } from 'react'
import { Link } from 'react-router'
import { findShootDay, isLiveProject, projectColorValue } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { useDayOfShoot } from '@/shared/hooks/projects/useDayOfShoot'
import type { Project } from '@/types'
import './TodaysShoots.css'

/** What is shot today, on top whatever the order and the folder of its project. */
export function TodaysShoots({ projects }: { projects: readonly Project[] }) {
  const { t } = useTranslation()
  // Memoised because the shoots below depend on it: a new array with each render would compute
  // them anew.
  const live = useMemo(() => projects.filter(isLiveProject), [projects])
  const dayOf = useDayOfShoot(live)
  const shoots = useMemo(
    () =>
      live.flatMap((project) => {
        // A project without a shooting day today gives an empty array, which `flatMap` drops, so
        // this filters and maps in one pass.
        const shootDay = findShootDay(project, dayOf(project))
        return shootDay ? [{ project, ...shootDay }] : []
      }),
    [live, dayOf],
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
