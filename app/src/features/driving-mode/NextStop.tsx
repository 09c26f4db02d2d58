import { dayMs } from '@common/wallTime'
import type { Coordinates } from '@/data/location'
import { useTranslation } from '@/i18n'
import { useDayForecast, WeatherLine, WeatherSource } from '@/shared/components/weather'
import { DriveTime } from './DriveTime'
import { formatStopCountdown } from './formatStopCountdown'
import { OpenInMapsButton } from './OpenInMapsButton'
import type { Stop } from './stops'
import { useStopTexts } from './useStopTexts'

const nightMs = dayMs / 4

/** The forecast for a stop. Nobody waits for it: it stands there once it is known. */
function Forecast({ place, date }: { place: Coordinates; date: string }) {
  const day = useDayForecast(place, date)?.day
  return (
    day && (
      <div className="drive-weather">
        <WeatherLine day={day} /> <WeatherSource />
      </div>
    )
  )
}

/** What is next, to be read from a phone in its holder. */
export function NextStop({ stop, now }: { stop: Stop; now: number }) {
  const { t } = useTranslation()
  const { day, time, when, name, kind, place } = useStopTexts()(stop)
  // "in 13 h 12 min" helps nobody in the evening: further away the day says more.
  const countdown =
    stop.sortMs - now < (stop.isToday ? dayMs : nightMs) ? formatStopCountdown(stop, t, new Date(now)) : ''
  const coordinates = stop.location?.coordinates
  return (
    <section className="drive-next" aria-label={t('drivingMode.next', 'Next')}>
      <div className="drive-texts">
        {!countdown && day && <p className="drive-name">{day}</p>}
        <p className="drive-time">{countdown || time}</p>
        <p className="drive-name">{name}</p>
        <p>{[kind, countdown && when].filter(Boolean).join(' · ')}</p>
        {place && <p className="secondary">{place}</p>}
        {coordinates && (
          <>
            <DriveTime key={stop.id} stop={stop} destination={coordinates} />
            <Forecast place={coordinates} date={stop.day} />
          </>
        )}
      </div>
      {stop.mapsUrl && (
        <div className="drive-dock">
          <OpenInMapsButton mapsUrl={stop.mapsUrl} isMain t={t} />
        </div>
      )}
    </section>
  )
}
