import { timeText, wallTimeOf } from '@common/wallTime'
import { Clock } from 'lucide-react'
import { useMutation } from '@/core/query'
import type { Coordinates } from '@/data/location'
import { getDeviceLocation } from '@/data/location/services/deviceLocation'
import { formatTravelDuration, getTravelTime } from '@/data/location/services/travelTimes'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { serviceFailureText } from '@/shared/components/serviceFailureText'
import { useOnlineStatus } from '@/shared/hooks/ui/useOnlineStatus'
import { formatDrive } from '@/shared/utils/formatDrive'
import type { Stop } from './stops'

const minuteMs = 60_000
/** About a hundred metres: who asks twice at home gets the same answer. */
const rounded = (degrees: number) => Math.round(degrees * 1000) / 1000

const noPosition = new Error('The device does not tell where it is')

async function findDrive(destination: Coordinates) {
  const here = await getDeviceLocation().catch(() => {
    throw noPosition
  })
  return getTravelTime({
    origin: { lat: rounded(here.latitude), lng: rounded(here.longitude) },
    destination,
  })
}

/** How long the drive is from here. The device tells where it is only after a press. */
export function DriveTime({ stop, destination }: { stop: Stop; destination: Coordinates }) {
  const { t } = useTranslation()
  const isOnline = useOnlineStatus()
  const drive = useMutation({ mutationFn: () => findDrive(destination) })
  const { data, error, isLoading } = drive
  if (data) {
    const leaveAt = new Date(stop.sortMs - data.durationMinutes * minuteMs)
    const length = t('drivingMode.drive.length', '{duration} drive, {distance}', {
      duration: formatTravelDuration(data.durationMinutes),
      distance: formatDrive(data.distanceKm),
    })
    const leave = t('drivingMode.drive.leave', 'leave by {time}', {
      time: timeText(wallTimeOf(leaveAt).time),
    })
    return (
      <p className="drive-length" role="status">
        {stop.isAllDay ? length : `${length} · ${leave}`}
        <small className="muted">
          {t(
            'drivingMode.drive.source',
            'Without traffic. Routes by openrouteservice.org, map data by OpenStreetMap contributors.',
          )}
        </small>
      </p>
    )
  }
  const failure =
    error === noPosition
      ? t('drivingMode.drive.noPosition', 'This device does not tell where it is.')
      : error
        ? serviceFailureText(error, t)
        : data === null && t('drivingMode.drive.noRoad', 'No road leads there from here.')
  return (
    <div className="line">
      <Button
        icon={Clock}
        busy={isLoading}
        onClick={() => drive.mutate()}
        disabledReason={isOnline ? undefined : t('outside.noServer', 'Requires connection')}
      >
        {isLoading
          ? t('drivingMode.drive.asking', 'Looking up the drive')
          : t('drivingMode.drive.ask', 'How long is the drive?')}
      </Button>
      {failure && (
        <span className="secondary" role="status">
          {failure}
        </span>
      )}
    </div>
  )
}
