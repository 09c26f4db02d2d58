/*
 * Shows the next place of the day with its time, a link for directions and, on request, the
 * straight distance from this device. The place comes from the state the caller has worked out,
 * and without one nothing is drawn. The position is asked for only when somebody presses the
 * button, and the answer is kept as finished text beside the label.
 */
import { LocateFixed, Navigation } from 'lucide-react'
import { useState } from 'react'
import { mapQueryOf, type NowState, stopOf } from '@/data/day-briefs'
import { type Coordinates, distanceBetween, mapsAppLink } from '@/data/location'
import { getDeviceLocation } from '@/data/location/services/deviceLocation'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { formatDrive } from '@/shared/utils/formatDrive'
import './NextStop.css'

interface NextStopProps {
  nowState: NowState
  points: Record<string, Coordinates> | undefined
}

/** On the day itself: where to be next, and how far that is. */
export function NextStop({ nowState, points }: NextStopProps) {
  const { t } = useTranslation()
  const [distance, setDistance] = useState('')
  const [isLocating, setIsLocating] = useState(false)
  const next = nowState.nextLocation
  // Must stay below the hooks: React needs the same hooks in every drawing, also when there is no
  // next place.
  if (!next) return null
  const query = mapQueryOf(next.location)
  // Undefined while the points are missing or this place has none. Then only the button for the
  // distance goes, since the directions need just the query.
  const point = points?.[query]
  const link = mapsAppLink(stopOf(query))

  const locate = async () => {
    if (!point) return
    setIsLocating(true)
    try {
      const { latitude, longitude } = await getDeviceLocation()
      setDistance(
        t('callSheets.brief.distance', '{distance} from here, in a straight line', {
          distance: formatDrive(distanceBetween({ lat: latitude, lng: longitude }, point)),
        }),
      )
    } catch {
      // Any failure in the block above ends here and replaces an earlier distance, so an old
      // figure never stands beside a failed attempt.
      setDistance(t('callSheets.brief.noPosition', 'This device does not tell where it is.'))
    }
    // Reached after success and failure alike, because the catch swallows the error. Otherwise the
    // button would stay busy.
    setIsLocating(false)
  }
  return (
    <section className="ui-card brief-next" aria-label={t('callSheets.brief.next', 'Next place')}>
      <b className="time">{next.time || '--:--'}</b>
      <span className="grow">
        <b>{next.location.name || next.location.address}</b>
        <span className="secondary">{[next.label, distance].filter(Boolean).join(' · ')}</span>
      </span>
      {point && (
        <Button icon={LocateFixed} busy={isLocating} onClick={() => void locate()}>
          {t('callSheets.brief.locate', 'How far?')}
        </Button>
      )}
      {link && (
        <a className="ui-button primary" href={link} target="_blank" rel="noreferrer">
          <Navigation />
          {t('callSheets.brief.directions', 'Directions')}
        </a>
      )}
    </section>
  )
}
