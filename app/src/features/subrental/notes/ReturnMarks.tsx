import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { getOutstandingQuantities, getReturnedQuantities, summarizeAllReturnConditions } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Badge } from '@/shared/components'

const sum = (units: ReadonlyMap<string, number>) => [...units.values()].reduce((all, count) => all + count, 0)

/** In the list: how much of it is back already, and what never came. */
export function ReturnMarks({ rental }: { rental: RentalTransaction }) {
  const { t } = useTranslation()
  // Most rentals have no return yet, and lists are long.
  if (!rental.returnNote && !rental.returnNotes?.length) return null
  const { missing } = summarizeAllReturnConditions(rental)
  const isPartlyBack = rental.status === 'active' && rental.returnNotes?.some((note) => note.finalizedAt)
  const back = sum(getReturnedQuantities(rental))
  const total = back + sum(getOutstandingQuantities(rental))
  return (
    <>
      {isPartlyBack && (
        <Badge>{t('handover.followUp.returned', 'Returned {back}/{total}', { back, total })}</Badge>
      )}
      {missing > 0 && (
        <Badge tone="warning">
          {t('checklists.returnFollowup.subrental.badge', '⚠ {count} missing', { count: missing })}
        </Badge>
      )}
    </>
  )
}
