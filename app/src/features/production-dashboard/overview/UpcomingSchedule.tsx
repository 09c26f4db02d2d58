import { ChevronRight } from 'lucide-react'
import { useMemo } from 'react'
import { Link } from 'react-router'
import { useAddressBook } from '@/core/contacts'
import { useRecords } from '@/core/records'
import { projectColorValue } from '@/data/projects'
import { userRentalHouses } from '@/data/records/userRentalHouses'
import { useTranslation } from '@/i18n'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { useToday } from '@/shared/hooks/ui/useToday'
import type { Project } from '@/types'
import { Widget } from '../Widget'
import { listUpcoming } from './listUpcoming'

const mostShown = 8

/** What the next seven days bring, over all productions. */
export function UpcomingSchedule({ projects }: { projects: readonly Project[] }) {
  const { t, tPlural } = useTranslation()
  const today = useToday()
  const contacts = useAddressBook()
  const rentalHouses = useRecords(userRentalHouses)
  const currentUserUid = useAuthContext().auth.user?.uid
  const upcoming = useMemo(
    () => listUpcoming(projects, { contacts, rentalHouses, currentUserUid, t }, today, t),
    [projects, contacts, rentalHouses, currentUserUid, today, t],
  )
  return (
    <Widget
      title={t('dashboard.widgets.upcomingSchedule', 'Upcoming Schedule')}
      detail={t('productionDashboard.upcoming.days', 'Next 7 days')}
    >
      {upcoming.length ? (
        <ul className="rows">
          {upcoming.slice(0, mostShown).map(({ id, project, daysAhead, time, text, tab }) => (
            <li key={id}>
              <Link to={`/project/${project.id}?tab=${tab}`}>
                <i className="dot" style={{ background: `rgb(${projectColorValue(project.color)})` }} />
                <span className="grow">
                  <b>{project.name || t('project.untitled', 'Untitled project')}</b>
                  <small className="muted">{text}</small>
                </span>
                <small className="muted">
                  {daysAhead === 0
                    ? t('calendar.todayInText', 'today')
                    : tPlural('calendar.inDays', daysAhead, { one: 'tomorrow', other: 'in {count} days' })}
                  {time && `, ${time}`}
                </small>
                <ChevronRight aria-hidden="true" />
              </Link>
            </li>
          ))}
          {upcoming.length > mostShown && (
            <li>
              <Link to="/calendar">
                {t('productionDashboard.upcoming.all', 'Show all {count} in the calendar', {
                  count: upcoming.length,
                })}
              </Link>
            </li>
          )}
        </ul>
      ) : (
        <p className="muted">{t('productionDashboard.upcoming.none', 'No upcoming shoots')}</p>
      )}
    </Widget>
  )
}
