import { closeNote, updateSubrental } from '@/core/rental'
import type { RentalStatus, RentalTransaction } from '@/data/records/rentalTransactions'
import { isBooked, isFullyReturned, type NoteRef } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { showToast } from '@/shared/services/showToast'
import { statusName } from '../words'

/** Finalises a note, and offers the status that the rental has reached with it. */
export function useCloseNote(rental: RentalTransaction, ref: NoteRef) {
  const { t } = useTranslation()
  const { user } = useAuthContext().auth
  return () => {
    const closed = closeNote(rental.id, ref, user?.uid)
    if (!closed) return
    const isDelivery = ref.kind === 'delivery'
    const next: RentalStatus = isDelivery ? 'active' : 'returned'
    const isDue = isBooked(closed.status) && closed.status !== next && (isDelivery || isFullyReturned(closed))
    const status = statusName(t, next)
    showToast({
      type: 'success',
      message: isDelivery
        ? t('handover.deliveryDone', 'Delivery finalized.')
        : t('handover.returnDone', 'Return finalized.'),
      ...(isDue && {
        duration: 10_000,
        action: {
          label: t('handover.setStatus', 'Set to “{status}”', { status }),
          onClick: () => void updateSubrental(rental.id, { status: next }),
        },
      }),
    })
  }
}
