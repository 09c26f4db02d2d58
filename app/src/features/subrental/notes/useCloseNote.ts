import type { FoundDamage } from '@/core/owned-gear/returns'
import { takeBack } from '@/core/records'
import { closeNote, damagedGearOf } from '@/core/rental'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { NoteRef } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { showToast } from '@/shared/services/showToast'

/** Finalises a note, and answers what of the user's gear came back broken or not at all. */
export function useCloseNote({ id }: RentalTransaction, ref: NoteRef) {
  const { t } = useTranslation()
  const { user } = useAuthContext().auth
  return (): readonly FoundDamage[] => {
    const changes = closeNote(id, ref, user?.uid)
    if (!changes.length) return []
    const isReturn = ref.kind === 'return'
    const found = isReturn ? damagedGearOf(id, ref) : []
    showToast({
      type: 'success',
      message: isReturn
        ? t('handover.returnDone', 'Return finalized')
        : t('handover.deliveryDone', 'Delivery finalized'),
      // What is found broken is asked about next, and follows from the return.
      ...(!found.length && { action: { label: t('common.undo', 'Undo'), onClick: () => takeBack(changes) } }),
    })
    return found
  }
}
