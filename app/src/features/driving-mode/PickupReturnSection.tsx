import { useState } from 'react'
import type { Translate } from '@/i18n'
import { Button } from '@/shared/components'
import { StopRow } from './StopRow'
import type { RentalStop } from './stops'

/** How many stops are shown at first: as many as a driver has in mind. */
const firstRows = 8

interface PickupReturnSectionProps {
  rows: readonly RentalStop[]
  nextId?: string | undefined
  t: Translate
}

export function PickupReturnSection({ rows, nextId, t }: PickupReturnSectionProps) {
  const [isWhole, setIsWhole] = useState(false)
  const rest = rows.length - firstRows
  return (
    <section className="ui-card drive-card">
      <h2>{t('drivingMode.pickupReturn.title', 'Pickups & returns')}</h2>
      <p className="secondary">
        {t('drivingMode.pickupReturn.subtitle', 'Your next equipment pickup or drop-off')}
      </p>
      {rows.length ? (
        <ul>
          {(isWhole ? rows : rows.slice(0, firstRows)).map((stop) => (
            <StopRow key={stop.id} stop={stop} isNext={stop.id === nextId} t={t} />
          ))}
        </ul>
      ) : (
        <p className="drive-empty">{t('drivingMode.pickupReturn.empty', 'No upcoming pickups or returns')}</p>
      )}
      {!isWhole && rest > 0 && (
        <Button className="drive-maps" onClick={() => setIsWhole(true)}>
          {t('drivingMode.pickupReturn.more', 'Show {count} more', { count: rest })}
        </Button>
      )}
    </section>
  )
}
