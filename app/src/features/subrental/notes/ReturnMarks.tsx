import type { RentalTransaction } from '@/data/records/rentalTransactions'
import {
  countNotedLater,
  getOutstandingQuantities,
  getReturnedQuantities,
  summarizeAllReturnConditions,
} from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Badge } from '@/shared/components'
import { SubrentalMissingBadge } from './SubrentalMissingBadge'
import { useReturnFollowUps } from './useReturnFollowUps'

const sum = (units: ReadonlyMap<string, number>) => [...units.values()].reduce((all, count) => all + count, 0)

interface ReturnMarksProps {
  rental: RentalTransaction
  /** Opens the return note that says what is missing. */
  onOpenReturn: (noteId: string | undefined) => void
  /** Shows all words where there is room, also on phones. */
  isWhole?: boolean
}

/** In the list: how much of it is back already, what never came, and what should have stayed here. */
export function ReturnMarks({ rental, onOpenReturn, isWhole = false }: ReturnMarksProps) {
  const { t } = useTranslation()
  // Most rentals have no return yet, and lists are long.
  const isNoted = Object.keys(rental.returnNote?.checkedItems ?? {}).length > 0
  if (!isNoted && !rental.returnNotes?.length) return null
  const { missing, damaged, hasIssues, perItem } = summarizeAllReturnConditions(rental)
  const isPartlyBack = rental.status === 'active' && rental.returnNotes?.some((note) => note.finalizedAt)
  const later = countNotedLater(rental)
  const back = sum(getReturnedQuantities(rental))
  const total = back + sum(getOutstandingQuantities(rental))
  return (
    <>
      {isPartlyBack && (
        <Badge>{t('handover.followUp.returned', 'Returned {back}/{total}', { back, total })}</Badge>
      )}
      <SubrentalMissingBadge
        count={missing}
        isWhole={isWhole}
        onClick={() => onOpenReturn(perItem.find(({ condition }) => condition === 'missing')?.noteId)}
      />
      {damaged > 0 && (
        <Badge tone="warning" className={isWhole ? undefined : 'desk'}>
          {t('handover.damaged', '{count} damaged', { count: damaged })}
        </Badge>
      )}
      {later > 0 && (
        <Badge tone="warning" className={isWhole ? undefined : 'desk'}>
          {t('handover.later.mark', '{count} noted later', { count: later })}
        </Badge>
      )}
      {hasIssues && <UnavailableMark rental={rental} isWhole={isWhole} />}
    </>
  )
}

function UnavailableMark({ rental, isWhole }: { rental: RentalTransaction; isWhole: boolean }) {
  const { t } = useTranslation()
  const found = useReturnFollowUps(rental)
  if (!found.length) return null
  return (
    <Badge
      tone="warning"
      className={isWhole ? undefined : 'desk'}
      title={found.map(({ itemName, text }) => `${itemName}: ${text}`).join('\n')}
    >
      {t('handover.followUp.wasUnavailable', 'Was Unavailable')}: {found.length}
    </Badge>
  )
}
