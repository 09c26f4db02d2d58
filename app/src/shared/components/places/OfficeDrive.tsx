/*
 * Finds the address of the production office and shows the way from there to one location.
 * useOfficeAddress picks the start, and OfficeDrive lets both ends settle before it asks findDrive
 * through a query. The two links need nothing but the ends, so they show before a drive is found
 * and also when none is; duration and distance replace the plain link text once the query has
 * data.
 */
import { dayMs } from '@common/wallTime'
import { Car } from 'lucide-react'
import { useProjectAccess } from '@/core/collab'
import { useIssuer } from '@/core/companies'
import { useProject } from '@/core/projects'
import { useQuery } from '@/core/query'
import { directionsLink, pointOrAddress, resolveShootLocation } from '@/data/location'
import { findDrive } from '@/data/location/services/findDrive'
import { formatTravelDuration } from '@/data/location/services/travelTimes'
import type { ShootLocation } from '@/data/records/project-sections/productionHub'
import { useTranslation } from '@/i18n'
import { useOnlineStatus } from '@/shared/hooks/ui/useOnlineStatus'
import { useSettled } from '@/shared/hooks/ui/useSettled'
import { formatDrive } from '@/shared/utils/formatDrive'
import { ageText } from '../ageText'

/** Where the production works: at its owner's business, unless the project names another address. */
export function useOfficeAddress(projectId: string) {
  const { isOwner } = useProjectAccess(projectId)
  const { street, postalCode, city } = useIssuer()
  // Kept untrimmed, since OfficeField shows this very text while somebody types; only `address`
  // below is trimmed.
  const ofProject = useProject(projectId)?.productionHub?.officeAddress ?? ''
  // Colleagues have businesses of their own, which say nothing of this production.
  const ofBusiness =
    isOwner && city ? [street, `${postalCode} ${city}`.trim()].filter(Boolean).join(', ') : ''
  // The project's own address wins unless it is blank. The business gives street 'Pier 1', code
  // '20095' and city 'Hamburg' as 'Pier 1, 20095 Hamburg'; an empty street is dropped with its
  // comma. Without a city, or for anybody but the owner, this part is empty, and then the whole
  // address may be.
  return { ofProject, ofBusiness, address: ofProject.trim() || ofBusiness }
}

interface OfficeDriveProps {
  projectId: string
  location: ShootLocation
}

/** How long the drive from the production office to a location takes, and the way there by car and train. */
export function OfficeDrive({ projectId, location }: OfficeDriveProps) {
  const { t } = useTranslation()
  const isOnline = useOnlineStatus()
  const locations = useProject(projectId)?.productionHub?.shootLocations ?? []
  const place = resolveShootLocation(location.id, locations)
  // What is still being typed is no place yet.
  const from = useSettled(useOfficeAddress(projectId).address, 1500)
  // A place that can't be resolved gives an empty text, which keeps the query off and hides the
  // paragraph.
  const to = useSettled(place ? pointOrAddress(place) : '', 1500)
  // The online status is part of the key, so a change of it asks anew instead of keeping for a day
  // what was answered in the other state.
  const { data: drive } = useQuery({
    queryKey: ['office-drive', from, to, isOnline],
    queryFn: () => findDrive(from, to),
    enabled: Boolean(from && to),
    staleTime: dayMs,
  })
  // Has to stay below the hooks, which must run in the same order at each render.
  if (!from || !to) return null
  return (
    <p className="office-drive">
      <Car aria-hidden="true" />
      <span>
        <a
          className="ui-button link"
          href={directionsLink(from, to, 'driving')}
          target="_blank"
          rel="noopener noreferrer"
        >
          {drive
            ? t('places.office.drive', '{duration} by car from the office, {distance}', {
                duration: formatTravelDuration(drive.value.durationMinutes),
                distance: formatDrive(drive.value.distanceKm),
              })
            : t('places.office.route', 'Way from the office')}
        </a>
        <a
          className="ui-button link"
          href={directionsLink(from, to, 'transit')}
          target="_blank"
          rel="noopener noreferrer"
        >
          {t('places.office.train', 'By train')}
        </a>
        {drive && (
          <small className="muted">
            {Date.now() - drive.at > dayMs && `${ageText(t, new Date(drive.at).toISOString())} · `}©
            openrouteservice.org, OpenStreetMap
          </small>
        )}
      </span>
    </p>
  )
}
