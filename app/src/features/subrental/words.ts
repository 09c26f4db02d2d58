import { contentsOf } from '@common/calendar/entries'
import { dayNumber, wallTimeOf } from '@common/wallTime'
import type { RentalDocumentKey, RentalTransaction } from '@/data/records/rentalTransactions'
import { isOverdue } from '@/data/rental'
import type { Translate } from '@/i18n'
import type { StatusLevel } from '@/shared/components'

type Status = NonNullable<RentalTransaction['status']>

export const statusName = (t: Translate, status: Status = 'draft'): string =>
  ({
    draft: t('subrentals.status.draft', 'Draft'),
    requested: t('subrentals.status.requested', 'Requested'),
    quoted: t('subrentals.status.quoted', 'Quoted'),
    accepted: t('subrentals.status.accepted', 'Accepted'),
    confirmed: t('subrentals.status.accepted', 'Accepted'),
    active: t('subrentals.status.active', 'Active'),
    returned: t('subrentals.status.returned', 'Returned'),
    invoiced: t('subrentals.status.invoiced', 'Invoiced'),
    completed: t('subrentals.status.completed', 'Completed'),
    archived: t('subrentals.status.archived', 'Archived'),
    cancelled: t('subrentals.status.cancelled', 'Canceled'),
  })[status] ?? status

const levels: Readonly<Record<string, StatusLevel>> = {
  draft: 'ring',
  returned: 'full',
  invoiced: 'full',
  completed: 'full',
  archived: 'full',
  cancelled: 'struck',
}
export const statusLevel = (status: Status = 'draft'): StatusLevel => levels[status] ?? 'half'

/** The day on which the gear should be back. */
export const dueDayOf = ({ return_at, end_date }: RentalTransaction): string =>
  (return_at || end_date || '').slice(0, 10)

/** Whole days since the gear should have been back; 0 on the day itself. */
export function daysLate(rental: RentalTransaction, now = new Date()): number {
  return Math.max(0, dayNumber(wallTimeOf(now).day) - dayNumber(dueDayOf(rental))) || 0
}

/** How far a sub-rental has come, or that somebody has to ask for the gear. */
export function stateOf(rental: RentalTransaction, t: Translate, now = new Date()) {
  if (!isOverdue(rental, now))
    return { level: statusLevel(rental.status), text: statusName(t, rental.status) }
  const days = daysLate(rental, now)
  const text =
    days > 1
      ? t('subrentals.late', '{days} days late', { days })
      : days
        ? t('subrentals.lateOne', '1 day late')
        : t('subrentals.lateToday', 'Due today')
  return { level: 'triangle' as const, text }
}

export const documentName = (t: Translate, key: RentalDocumentKey): string =>
  ({
    quote: t('subrentals.document.quote', 'Quote'),
    deliveryNote: t('subrentals.document.deliveryNote', 'Delivery note'),
    returnNote: t('subrentals.document.returnNote', 'Return note'),
    invoice: t('subrentals.document.invoice', 'Invoice'),
    carnet: t('subrentals.document.carnet', 'Carnet'),
    gearList: t('subrentals.document.gearList', 'Gear list'),
  })[key]

export const nameOfSubrental = (
  t: Translate,
  { renter_name, name, items }: Partial<RentalTransaction>,
): string =>
  renter_name?.trim() || name?.trim() || contentsOf({ items }) || t('subrentals.nameless', 'Sub-rental')
