import { Luggage } from 'lucide-react'
import { endOfReturn, placesOf } from '@/data/billing'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { formatDate, formatDateSpan } from '@/shared/utils/dates'
import { useFigures } from '../useFigures'
import type { SpesenState } from './useSpesenTrip'
import './TripBanner.css'

const longest = 31

interface TripBannerProps {
  spesen: SpesenState
  onReview: () => void
}

/** The open trip with what it has brought so far, or the question whether it is over. */
export function TripBanner({ spesen, onReview }: TripBannerProps) {
  const { t, tPlural } = useTranslation()
  const { money } = useFigures()
  const { trip, prompt, breakdown, settings } = spesen
  if (!trip) return null
  const back = prompt?.type === 'returnPrompt' ? prompt : null
  const entryOf = (entryId: string | null) => spesen.entries.find(({ id }) => id === entryId)
  const days = breakdown?.details.length ?? 1
  const way = placesOf(trip).join(' → ')
  const endNow = () => {
    spesen.endNow('manual')
    onReview()
  }
  const endBackHome = (entryId: string) => {
    const entry = entryOf(entryId)
    if (!entry) return
    const { date, time } = endOfReturn(entry, entryOf(trip.openedFromEntryId))
    spesen.end('travelDay', date, time)
    onReview()
  }
  return (
    <section className="trip-banner ui-card" aria-label={t('timeTracking.trip.title', 'Trip')}>
      <Luggage aria-hidden="true" />
      <p className="grow">
        <b>
          {back ? t('timeTracking.trip.back', 'Back home?') : way || t('timeTracking.trip.title', 'Trip')}
        </b>
        <span className="secondary">
          {back
            ? t('timeTracking.trip.backText', '{day} is another travel day.', { day: formatDate(back.date) })
            : `${formatDateSpan(trip.startDate, trip.endDate ?? trip.startDate)}, ${tPlural(
                'timeTracking.totals.count',
                days,
                { one: '{count} day', other: '{count} days' },
              )}, ${money(breakdown?.total ?? 0)} €`}
        </span>
        {trip.status === 'open' && days > longest && (
          <span className="warn">
            {t('timeTracking.trip.long', 'This trip is longer than a month. End it, and begin a new one.')}
          </span>
        )}
      </p>
      {back ? (
        <>
          <Button onClick={() => spesen.goOn(back.date)}>
            {t('timeTracking.trip.still', 'Still traveling')}
          </Button>
          <Button variant="primary" onClick={() => endBackHome(back.entryId)}>
            {t('timeTracking.trip.isBack', 'Yes, home again')}
          </Button>
        </>
      ) : (
        <>
          {trip.status === 'open' && settings.useLocation && settings.homeBase && (
            <Button variant="quiet" onClick={() => void spesen.checkLocation()}>
              {t('timeTracking.trip.checkLocation', 'Check location')}
            </Button>
          )}
          <Button onClick={trip.status === 'open' ? endNow : onReview}>
            {trip.status === 'open'
              ? t('timeTracking.trip.end', 'End trip')
              : t('timeTracking.trip.review', 'Check and book')}
          </Button>
        </>
      )}
    </section>
  )
}
