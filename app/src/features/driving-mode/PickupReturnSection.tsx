import type { Translate } from '@/i18n'
import { StopRow } from './StopRow'
import type { RentalStop } from './stops'

interface PickupReturnSectionProps {
  rows: readonly RentalStop[]
  nextId?: string | undefined
  t: Translate
}

export function PickupReturnSection({ rows, nextId, t }: PickupReturnSectionProps) {
  return (
    <section className="ui-card drive-card">
      <h2>{t('drivingMode.pickupReturn.title', 'Pickups & returns')}</h2>
      <p className="secondary">
        {t('drivingMode.pickupReturn.subtitle', 'Your next equipment pickup or drop-off')}
      </p>
      {rows.length ? (
        <ul>
          {rows.map((stop) => (
            <StopRow key={stop.id} stop={stop} isNext={stop.id === nextId} t={t} />
          ))}
        </ul>
      ) : (
        <p className="drive-empty">{t('drivingMode.pickupReturn.empty', 'No upcoming pickups or returns')}</p>
      )}
    </section>
  )
}
