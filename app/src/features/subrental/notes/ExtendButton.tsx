import { CalendarPlus } from 'lucide-react'
import { useState } from 'react'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { isBooked } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { ExtendDialog } from './ExtendDialog'

/** The renter keeps the gear for longer. */
export function ExtendButton({ rental }: { rental: RentalTransaction }) {
  const { t } = useTranslation()
  const [isOpen, setIsOpen] = useState(false)
  if (!isBooked(rental.status) || !rental.end_date) return null
  return (
    <>
      <Button size="sm" icon={CalendarPlus} onClick={() => setIsOpen(true)}>
        {t('handover.extend', 'Extend')}
      </Button>
      {isOpen && <ExtendDialog rental={rental} onClose={() => setIsOpen(false)} />}
    </>
  )
}
