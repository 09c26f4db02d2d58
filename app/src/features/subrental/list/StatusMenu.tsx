import { ChevronDown } from 'lucide-react'
import { updateSubrental } from '@/core/rental'
import { notifySubrentalStatus } from '@/data/notifications/factories'
import { type RentalStatus, type RentalTransaction, rentalStatuses } from '@/data/records/rentalTransactions'
import { useTranslation } from '@/i18n'
import { Button, Menu, Status, StatusMark } from '@/shared/components'
import { nameOfSubrental, stateOf, statusLevel, statusName } from '../words'

/** How far it has come, and where it goes next. */
export function StatusMenu({ rental }: { rental: RentalTransaction }) {
  const { t } = useTranslation()
  const { level, text } = stateOf(rental, t)
  const current = rental.status === 'confirmed' ? 'accepted' : (rental.status ?? 'draft')
  const choose = (status: RentalStatus) => {
    if (status === current) return
    updateSubrental(rental.id, { status })
    void notifySubrentalStatus({
      transactionId: rental.id,
      renterName: nameOfSubrental(t, rental),
      status,
    })
  }
  const entry = (status: RentalStatus) => ({
    label: statusName(t, status),
    mark: <StatusMark level={statusLevel(status)} />,
    checked: status === current,
    closes: true,
    onSelect: () => choose(status),
  })
  const [ended, pipeline] = [
    rentalStatuses.filter((status) => status === 'archived' || status === 'cancelled'),
    rentalStatuses.filter((status) => status !== 'archived' && status !== 'cancelled'),
  ]
  return (
    <Menu
      align="start"
      trigger={
        <Button size="sm" aria-label={t('subrentals.status.change', 'Status: {status}', { status: text })}>
          <Status level={level} compact={false} isQuiet={level !== 'triangle'}>
            {text}
          </Status>
          <ChevronDown />
        </Button>
      }
      items={[...pipeline.map(entry), 'line', ...ended.map(entry)]}
    />
  )
}
