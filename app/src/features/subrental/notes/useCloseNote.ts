import type { FoundDamage } from '@/core/owned-gear/returns'
import { getRecord, takeBack } from '@/core/records'
import { closeNote, damagedGearOf } from '@/core/rental'
import { type RentalTransaction, rentalTransactions } from '@/data/records/rentalTransactions'
import { type NoteRef, nextStepOf } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { showToast } from '@/shared/services/showToast'
import { moveSubrental } from '../moveSubrental'
import { statusName } from '../words'

/** Finalises a note, and answers what of the user's gear came back broken or not at all. Gear that went out makes the rental active; "Returned" is offered once everything is back. */
export function useCloseNote({ id }: RentalTransaction, ref: NoteRef) {
  const { t } = useTranslation()
  const { user } = useAuthContext().auth
  return (): readonly FoundDamage[] => {
    const changes = closeNote(id, ref, user?.uid)
    const closed = getRecord(rentalTransactions, id)
    if (!closed || !changes.length) return []
    if (ref.kind === 'delivery') {
      showToast({
        type: 'success',
        message: t('handover.deliveryDone', 'Delivery finalized.'),
        action: { label: t('common.undo', 'Undo'), onClick: () => takeBack(changes) },
      })
      return []
    }
    const status = statusName(t, 'returned')
    showToast({
      type: 'success',
      message: t('handover.returnDone', 'Return finalized.'),
      ...(nextStepOf(closed) === 'returned' && {
        duration: 10_000,
        action: {
          label: t('handover.setStatus', 'Set to “{status}”', { status }),
          onClick: () => moveSubrental(closed, 'returned', t),
        },
      }),
    })
    return damagedGearOf(id, ref)
  }
}
