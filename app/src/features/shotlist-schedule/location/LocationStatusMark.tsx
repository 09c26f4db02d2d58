/*
 * Shows a location's status as a mark with its label, after turning the stored string into a known
 * status.
 */
import { type LocationStatus, locationStatusLabel, readLocationStatus } from '@/data/preproduction/locations'
import { useTranslation } from '@/i18n'
import { Status, type StatusLevel } from '@/shared/components'

/**
 * Typed as a full record, so a new status won't compile without a level. Scouting and backup share
 * the ring; the label tells them apart.
 */
const levels: Record<LocationStatus, StatusLevel> = {
  scouting: 'ring',
  option: 'half',
  confirmed: 'full',
  backup: 'ring',
  rejected: 'struck',
}

export function LocationStatusMark({ status }: { status: string | undefined }) {
  const { t } = useTranslation()
  const known = readLocationStatus(status)
  return (
    <Status level={levels[known]} compact={false}>
      {locationStatusLabel(known, t)}
    </Status>
  )
}
