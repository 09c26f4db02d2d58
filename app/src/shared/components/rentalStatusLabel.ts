import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { Translate } from '@/i18n'

/** How far a sub-rental has come; without a word of its own it is a draft. */
export function rentalStatusLabel(t: Translate, status: RentalTransaction['status']): string {
  switch (status) {
    case 'requested':
      return t('rental.status.requested', 'Requested')
    case 'quoted':
      return t('rental.status.quoted', 'Quoted')
    case 'accepted':
      return t('rental.status.accepted', 'Accepted')
    case 'confirmed':
      return t('rental.status.confirmed', 'Confirmed')
    case 'active':
      return t('rental.status.active', 'Active')
    case 'returned':
      return t('rental.status.returned', 'Returned')
    case 'invoiced':
      return t('rental.status.invoiced', 'Invoiced')
    case 'completed':
      return t('rental.status.completed', 'Completed')
    case 'archived':
      return t('rental.status.archived', 'Archived')
    case 'cancelled':
      return t('rental.status.cancelled', 'Canceled')
    default:
      return t('rental.status.draft', 'Draft')
  }
}
