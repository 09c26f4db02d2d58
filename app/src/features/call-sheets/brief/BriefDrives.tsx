import { ExternalLink } from 'lucide-react'
import { useQuery } from '@/core/query'
import { buildShootDayRoutes, type DriveLeg, stopOf } from '@/data/day-briefs'
import { type Coordinates, routeLink } from '@/data/location'
import { formatTravelDuration, getTravelTime, lastTravelTime } from '@/data/location/services/travelTimes'
import type { ShootDayBrief } from '@/data/records/project-sections/shootDayBriefs'
import { useTranslation } from '@/i18n'
import { serviceFailureText } from '@/shared/components/serviceFailureText'
import { useOnlineStatus } from '@/shared/hooks/ui/useOnlineStatus'
import { formatDrive } from '@/shared/utils/formatDrive'
import { BriefCard } from './BriefCard'
import './BriefDrives.css'

interface BriefDrivesProps {
  brief: ShootDayBrief
  points: Record<string, Coordinates> | undefined
}

/** The drives of a shooting day: from the hotel to the first set, and from set to set. */
export function BriefDrives({ brief, points }: BriefDrivesProps) {
  const { t } = useTranslation()
  const legs = buildShootDayRoutes(brief)
  if (!legs.length) return null
  return (
    <BriefCard title={t('callSheets.brief.drives.title', 'Drives')}>
      <ul className="brief-drives">
        {legs.map((leg) => (
          <Drive
            key={`${leg.fromQuery}:${leg.toQuery}`}
            leg={leg}
            origin={points?.[leg.fromQuery]}
            destination={points?.[leg.toQuery]}
          />
        ))}
      </ul>
      <small className="muted">
        {t(
          'callSheets.brief.drives.source',
          'Usual times without live traffic. © openrouteservice.org, OpenStreetMap',
        )}
      </small>
    </BriefCard>
  )
}

interface DriveProps {
  leg: DriveLeg
  origin: Coordinates | undefined
  destination: Coordinates | undefined
}

function Drive({ leg, origin, destination }: DriveProps) {
  const { t } = useTranslation()
  const isOnline = useOnlineStatus()
  const route = { origin, destination }
  const { data, error } = useQuery({
    queryKey: ['travel-time', route],
    queryFn: () => getTravelTime(route),
    enabled: Boolean(origin && destination && isOnline),
    staleTime: Number.POSITIVE_INFINITY,
  })
  const time = data ?? lastTravelTime(route)?.value
  const noRoad = data === null && t('callSheets.brief.drives.noRoad', 'No road leads there.')
  const problem = error
    ? serviceFailureText(error, t)
    : noRoad || (!isOnline && t('outside.noServer', 'Requires connection'))
  const link = routeLink([stopOf(leg.fromQuery), stopOf(leg.toQuery)])
  return (
    <li>
      <b>{leg.departTime || '--:--'}</b>
      <span>
        {t('callSheets.brief.drives.leg', '{from} to {to}', { from: leg.fromLabel, to: leg.toLabel })}
        <small className="secondary">
          {time ? `${formatTravelDuration(time.durationMinutes)}, ${formatDrive(time.distanceKm)}` : problem}
          {leg.rushHour && (
            <span className="rush"> {t('callSheets.brief.drives.rushHour', 'Rush hour: add about 25%')}</span>
          )}
        </small>
      </span>
      {link && (
        <a
          className="ui-button quiet icon"
          href={link}
          target="_blank"
          rel="noreferrer"
          aria-label={t('callSheets.brief.drives.open', 'Directions to {place}', { place: leg.toLabel })}
        >
          <ExternalLink />
        </a>
      )}
    </li>
  )
}
