import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { getOutstandingQuantities, getReturnedQuantities, summarizeAllReturnConditions } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Badge } from '@/shared/components'
import { useReturnFollowUps } from './useReturnFollowUps'

const sum = (units: ReadonlyMap<string, number>) => [...units.values()].reduce((all, count) => all + count, 0)

/** In the list: how much of it is back already, what never came, and what should have stayed here. */
export function ReturnMarks({ rental }: { rental: RentalTransaction }) {
  const { t } = useTranslation()
  // Most rentals have no return yet, and lists are long.
  if (!rental.returnNote && !rental.returnNotes?.length) return null
  const { missing, hasIssues } = summarizeAllReturnConditions(rental)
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
      {hasIssues && <UnavailableMark rental={rental} />}
    </>
  )
}

function UnavailableMark({ rental }: { rental: RentalTransaction }) {
  const { t } = useTranslation()
  const found = useReturnFollowUps(rental)
  if (!found.length) return null
  return (
    <Badge
      tone="warning"
      className="desk"
      title={found.map(({ itemName, text }) => `${itemName}: ${text}`).join('\n')}
    >
      {t('handover.followUp.wasUnavailable', 'Was Unavailable')}: {found.length}
    </Badge>
  )
}
