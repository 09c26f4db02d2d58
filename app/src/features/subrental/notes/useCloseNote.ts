import type { FoundDamage } from '@/core/owned-gear/returns'
import { takeBack } from '@/core/records'
import { closeNote, damagedGearOf } from '@/core/rental'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { NoteRef } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { showToast } from '@/shared/services/showToast'

/** Finalises a note, and answers what of the user's gear came back broken or not at all. Gear that went out makes the rental active. */
export function useCloseNote({ id }: RentalTransaction, ref: NoteRef) {
  const { t } = useTranslation()
  const { user } = useAuthContext().auth
  return (): readonly FoundDamage[] => {
    const changes = closeNote(id, ref, user?.uid)
    if (!changes.length) return []
    if (ref.kind === 'delivery') {
      showToast({
        type: 'success',
        message: t('handover.deliveryDone', 'Delivery finalized.'),
        action: { label: t('common.undo', 'Undo'), onClick: () => takeBack(changes) },
      })
      return []
    }
    showToast({ type: 'success', message: t('handover.returnDone', 'Return finalized.') })
    return damagedGearOf(id, ref)
  }
}
