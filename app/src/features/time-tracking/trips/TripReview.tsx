import { useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'
import { TripForm } from '@/shared/components/trips/TripForm'
import type { SpesenState } from './useSpesenTrip'

/** Everything that a trip pays, before it becomes an expense. */
export default function TripReview({ spesen, onClose }: { spesen: SpesenState; onClose: () => void }) {
  const { t } = useTranslation()
  const { trip, input, breakdown, change, discard, book } = spesen
  if (!trip || !input || !breakdown) return null
  return (
    <Dialog
      isOpen
      width={640}
      title={t('timeTracking.trip.reviewTitle', 'Book trip')}
      onClose={onClose}
      onSubmit={() => {
        book()
        onClose()
      }}
      summary={
        <Button
          variant="quiet"
          onClick={() => {
            discard()
            onClose()
          }}
        >
          {t('timeTracking.trip.discard', 'Discard trip')}
        </Button>
      }
      actions={
        <>
          <Button onClick={onClose}>{t('timeTracking.trip.later', 'Later')}</Button>
          <Button type="submit" variant="primary">
            {t('timeTracking.trip.book', 'Book travel expense')}
          </Button>
        </>
      }
    >
      <TripForm trip={trip} input={input} breakdown={breakdown} change={change} />
    </Dialog>
  )
}
