import { useMemo } from 'react'
import { getProjectAccess } from '@/core/collab'
import { knownOwnName } from '@/core/companies'
import { useRecords } from '@/core/records'
import { ownCallTime } from '@/core/time-tracking'
import { buildNextAgenda, buildTodayAgenda } from '@/data/agenda'
import { plainName } from '@/data/contacts'
import { isLiveProject } from '@/data/projects'
import { projects as projectRecords } from '@/data/records/projects'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { userRentalHouses } from '@/data/records/userRentalHouses'
import { useTranslation } from '@/i18n'
import { PageHeader, SeoHead } from '@/shared/components'
import { useDarkPage } from '@/shared/contexts/ThemeContext'
import { useProjectsWithPickups } from '@/shared/hooks/projects/useProjectsWithPickups'
import { useNow } from '@/shared/hooks/ui/useNow'
import { DayRouteCard } from './DayRouteCard'
import { DrivingReminders } from './DrivingReminders'
import { NextStop } from './NextStop'
import { PickupReturnSection } from './PickupReturnSection'
import { buildDrivingModeStops, listRentalStops } from './stops'
import { TodayScheduleSection } from './TodayScheduleSection'
import './DrivingModeRoute.css'

/** Of somebody whose name nobody knows only the own projects tell. */
const isUser = (name: string, projectId: string): boolean => {
  const own = knownOwnName()
  return own ? plainName(name) === plainName(own) : getProjectAccess(projectId).isOwner
}

/** Where to be today and when, read at arm's length before the car leaves. It changes nothing, and needs no network. */
export default function DrivingModeRoute() {
  const { t } = useTranslation()
  const projects = useRecords(projectRecords)
  const rentals = useRecords(rentalTransactions)
  const houses = useRecords(userRentalHouses)
  const withPickups = useProjectsWithPickups(useMemo(() => projects.filter(isLiveProject), [projects]))
  const now = useNow()
  useDarkPage()
  const { plan, agenda, legs } = useMemo(() => {
    const date = new Date(now)
    const schedule = buildTodayAgenda(projects, date, ownCallTime)
    const pickups = listRentalStops({ rentals, projects: withPickups, houses, isUser }, date)
    const stopPlan = buildDrivingModeStops(
      schedule,
      pickups,
      date,
      buildNextAgenda(projects, date, ownCallTime),
    )
    return {
      plan: stopPlan,
      agenda: stopPlan.stops.filter((stop) => stop.kind === 'schedule'),
      legs: pickups,
    }
  }, [projects, withPickups, houses, rentals, now])
  const { nextStop, routeUrl, mappableTodayCount, todayStops } = plan
  const title = t('drivingMode.title', 'Driving Mode')
  return (
    <div className="driving-mode">
      <SeoHead
        title={title}
        description={t(
          'drivingMode.description',
          "Today's shooting schedule and your next equipment pickup or return — large touch targets and one tap to Maps.",
        )}
        keywords="driving mode, day mode, shooting schedule, gear pickup, equipment return, film production"
      />
      <PageHeader title={title} />
      {todayStops.length > 0 && !nextStop?.isToday && (
        <p className="drive-over">{t('drivingMode.over', 'Nothing more today')}</p>
      )}
      {nextStop && <NextStop stop={nextStop} now={now} />}
      <DayRouteCard routeUrl={routeUrl} stopCount={mappableTodayCount} t={t} />
      <TodayScheduleSection items={agenda} nextId={nextStop?.id} t={t} />
      <PickupReturnSection rows={legs} nextId={nextStop?.id} t={t} />
      <DrivingReminders />
    </div>
  )
}
