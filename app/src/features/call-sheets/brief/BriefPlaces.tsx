/*
 * Renders up to two cards for a day's brief: its places with an indoor badge, weather and notes,
 * and its hotels with the start of breakfast. Both lists go through one inner component, which
 * draws the name, the map link and the parking, while the caller passes whatever differs as
 * children. Weather comes in ready-made, and nothing is fetched here. An empty list leaves out its
 * whole card, heading included.
 */
import { MapPin } from 'lucide-react'
import { mapQueryOf, stopOf } from '@/data/day-briefs'
import { mapsAppLink } from '@/data/location'
import type { ShootDayBrief } from '@/data/records/project-sections/shootDayBriefs'
import type { ForecastDay } from '@/data/weather'
import { useTranslation } from '@/i18n'
import { Badge } from '@/shared/components'
import { WeatherLine, WeatherSource } from '@/shared/components/weather'
import { BriefCard } from './BriefCard'
import './BriefPlaces.css'

interface BriefPlacesProps {
  brief: ShootDayBrief
  /**
   * Keyed by what mapQueryOf gives for a place, not by the id of its row. Two rows with the same
   * query therefore share one entry, and a missing entry only leaves out the weather line.
   */
  forecasts: Record<string, ForecastDay | undefined>
  /** Why there is no forecast, or how old the shown one is. */
  note: string
}

/** The sets with their weather, and where the crew sleeps. */
export function BriefPlaces({ brief, forecasts, note }: BriefPlacesProps) {
  const { t } = useTranslation()
  const { locations, hotels } = brief
  return (
    <>
      {locations.length > 0 && (
        <BriefCard title={t('callSheets.brief.locations', 'Places')}>
          {locations.map((location) => {
            const day = forecasts[mapQueryOf(location)]
            return (
              <Place key={location.id} place={location}>
                {location.indoor && <Badge>{t('callSheets.brief.indoor', 'Indoors')}</Badge>}
                {day && <WeatherLine day={day} />}
                {location.notes && <p>{location.notes}</p>}
              </Place>
            )
          })}
          {note && <small className="muted">{note}</small>}
          {Object.values(forecasts).some(Boolean) && <WeatherSource />}
        </BriefCard>
      )}
      {hotels.length > 0 && (
        <BriefCard title={t('callSheets.brief.hotels', 'Hotels')}>
          {hotels.map((hotel) => (
            <Place key={hotel.id} place={hotel}>
              {hotel.breakfastStart && (
                <p>
                  {t('callSheets.brief.breakfast', 'Breakfast from {time}', { time: hotel.breakfastStart })}
                </p>
              )}
            </Place>
          ))}
        </BriefCard>
      )}
    </>
  )
}

interface PlaceProps {
  place: { name?: string; address?: string; parking?: string }
  children: React.ReactNode
}

function Place({ place, children }: PlaceProps) {
  const { t } = useTranslation()
  // The address is otherwise shown only as the text of this link. If no link comes back, it
  // appears only where it stands in for a missing name.
  const link = mapsAppLink(stopOf(mapQueryOf(place)))
  return (
    <div className="brief-place">
      <b>{place.name || place.address}</b>
      {link && (
        <a href={link} target="_blank" rel="noreferrer">
          <MapPin />
          {place.address || t('callSheets.brief.map', 'Map')}
        </a>
      )}
      {place.parking && (
        <p>{t('callSheets.brief.parkingAt', 'Parking: {parking}', { parking: place.parking })}</p>
      )}
      {children}
    </div>
  )
}
