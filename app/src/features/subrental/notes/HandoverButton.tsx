/*
 * Picks the one button that fits the state of a rental and reports through onOpen which note to
 * open.
 */
import { PackageCheck, PackageOpen } from 'lucide-react'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { isBooked } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'

interface HandoverButtonProps {
  rental: RentalTransaction
  onOpen: (note: 'deliveryNote' | 'returnNote') => void
}

/** What comes next at the door: the gear goes out, or it comes back. */
export function HandoverButton({ rental, onOpen }: HandoverButtonProps) {
  const { t } = useTranslation()
  // A rental that is not booked has nothing to hand over or take back, so no button appears.
  if (!isBooked(rental.status)) return null
  // Either sign is enough for gear being out: a finalized delivery note, or the status "active"
  // even without such a note.
  return rental.deliveryNote?.finalizedAt || rental.status === 'active' ? (
    <Button size="sm" icon={PackageOpen} onClick={() => onOpen('returnNote')}>
      {t('handover.takeBack', 'Take back')}
    </Button>
  ) : (
    <Button size="sm" icon={PackageCheck} onClick={() => onOpen('deliveryNote')}>
      {t('handover.handOver', 'Hand over')}
    </Button>
  )
}
