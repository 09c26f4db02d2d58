import { Plus, X } from 'lucide-react'
import { momentOf, nextStop, type SpesenTrip, stopsOf, withStops } from '@/data/billing'
import { useTranslation } from '@/i18n'
import { Button, IconButton, TimeInput } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { oncePerPress } from '@/shared/hooks/ui/useSteadyPress'
import { RatePlace } from './RatePlace'
import { TripPlaceField } from './TripPlaceField'

interface TripStopsProps {
  trip: SpesenTrip
  change: (fields: Partial<SpesenTrip>) => void
}

/** Where a trip went on to, for journeys with more than one place. */
export function TripStops({ trip, change }: TripStopsProps) {
  const { t } = useTranslation()
  const stops = stopsOf(trip)
  const setStops = (next: typeof stops) => change(withStops(trip, {}, next))
  return (
    <div className="stops">
      {stops.map((stop, place) => {
        const { to, country = 'DE', arrivedAt = '' } = stop
        const date = arrivedAt.slice(0, 10)
        const time = arrivedAt.slice(11, 16)
        const set = (fields: Partial<typeof stop>) => setStops(stops.with(place, { ...stop, ...fields }))
        const before = stops[place - 1]?.arrivedAt ?? momentOf(trip.startDate, trip.startTime)
        const isTooEarly = arrivedAt < before
        return (
          // biome-ignore lint/suspicious/noArrayIndexKey: places have no name but their order.
          <div key={place} className="stop">
            <TripPlaceField
              label={t('timeTracking.trip.then', 'Then to')}
              name={to}
              rates={stop}
              onChange={(next) => set({ to: next })}
              onFound={set}
            />
            <DayField
              label={t('timeTracking.trip.arrival', 'Arrival')}
              error={isTooEarly ? t('timeTracking.trip.tooEarly', 'Before the place above') : undefined}
              min={trip.startDate}
              value={date}
              onChange={(next) => next && set({ arrivedAt: momentOf(next, time || '12:00') })}
            />
            <TimeInput
              aria-label={t('timeTracking.trip.arrivalTime', 'Time of arrival')}
              value={time}
              onChange={(next) => set({ arrivedAt: momentOf(date || trip.startDate, next || '12:00') })}
            />
            <IconButton
              icon={X}
              size="sm"
              label={t('timeTracking.trip.removeStop', 'Remove place')}
              onClick={oncePerPress(() => setStops(stops.filter((other) => other !== stop)))}
            />
            <RatePlace
              country={country}
              city={stop.city}
              onChange={(rates) => set({ ...rates, ratesOf: '' })}
            />
          </div>
        )
      })}
      <Button variant="quiet" size="sm" icon={Plus} onClick={() => setStops([...stops, nextStop(trip)])}>
        {t('timeTracking.trip.addStop', 'Another place')}
      </Button>
    </div>
  )
}
