import { dayNumber, toDay } from '@common/wallTime'
import { useMemo, useState } from 'react'
import { Link } from 'react-router'
import { useAddressBook } from '@/core/contacts'
import { crewWeeks } from '@/data/crew-availability'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { useToday } from '@/shared/hooks/ui/useToday'
import { weekOf } from '@/shared/utils/calendarDays'
import type { Project } from '@/types'
import { Widget } from '../Widget'
import './CrewWeeks.css'

const weekCount = 6
const shownAtOnce = 8

/** On how many days of a week each person is booked; the fuller the darker. */
export function CrewWeeks({ projects }: { projects: readonly Project[] }) {
  const { t, tPlural } = useTranslation()
  const formats = useDayFormats()
  const contacts = useAddressBook()
  const thisWeek = weekOf(dayNumber(useToday()))
  const [showsAll, setShowsAll] = useState(false)
  const people = useMemo(
    () => crewWeeks(projects, contacts, thisWeek, weekCount),
    [projects, contacts, thisWeek],
  )
  const shown = showsAll ? people : people.slice(0, shownAtOnce)
  return (
    <Widget
      title={t('dashboard.widgets.crewWeeks', 'Who works when')}
      detail={t('productionDashboard.daysAWeek', 'days a week')}
    >
      {people.length ? (
        <table className="crew-weeks">
          <thead>
            <tr>
              <td />
              {Array.from({ length: weekCount }, (_, index) => thisWeek + index * 7).map((week) => (
                <th key={week} scope="col" className={week === thisWeek ? 'is-now' : undefined}>
                  {formats.dayAndMonth(week)}
                </th>
              ))}
            </tr>
          </thead>
          <tbody>
            {shown.map(({ id, name, weeks }) => (
              <tr key={id}>
                <th scope="row" className="clip" title={name}>
                  {name}
                </th>
                {weeks.map(({ first, days, projects: jobs }) => {
                  const [job] = jobs
                  const title = [
                    name,
                    formats.dayAndMonth(first),
                    tPlural('dashboard.facts.days', days, { one: '{count} day', other: '{count} days' }),
                    jobs.map((one) => one.name || t('project.untitled', 'Untitled project')).join(', '),
                  ].join(' · ')
                  return (
                    <td key={toDay(first)}>
                      {job && (
                        <Link
                          to={`/project/${job.id}?tab=crew`}
                          title={title}
                          aria-label={title}
                          style={{ '--full': `${8 + days * 5}%` } as React.CSSProperties}
                        >
                          {days}
                        </Link>
                      )}
                    </td>
                  )
                })}
              </tr>
            ))}
          </tbody>
        </table>
      ) : (
        <p className="muted">
          {t('productionDashboard.nobodyBooked', 'Nobody is booked in the next six weeks.')}
        </p>
      )}
      {shown.length < people.length && (
        <Button variant="quiet" size="sm" onClick={() => setShowsAll(true)}>
          {t('productionDashboard.moreLines', '{count} more', { count: people.length - shown.length })}
        </Button>
      )}
    </Widget>
  )
}
