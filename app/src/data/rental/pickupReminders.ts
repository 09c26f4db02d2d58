import { contentsOf } from '@common/calendar/entries'
import { type DrivingReminderSettings, normalizeDrivingReminders } from '@/data/agenda/drivingReminders'
import { mapsLink } from '@/data/location'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { isBack } from './lifecycle'

export const rentalReminderPrefix = 'rental:'
const minuteMs = 60_000
const horizonMs = 30 * 24 * 60 * minuteMs

/** A way to make for a sub-rental. */
export interface RentalLeg {
  transactionId: string
  kind: 'pickup' | 'return'
  /** The time as it is stored. */
  whenIso: string
  when: Date
  /** Whom the gear goes to, else what the sub-rental is called or contains. */
  label: string
  address: string
}

/** Every pickup and return that has a time, pickup first. What is back needs no way any more. */
export const listRentalLegs = (rentals: readonly RentalTransaction[]): RentalLeg[] =>
  rentals
    .filter(({ id, deleted, status }) => id && !deleted && status !== 'cancelled' && !isBack(status))
    .flatMap((rental) =>
      (['pickup', 'return'] as const).flatMap((kind) => {
        const whenIso = rental[`${kind}_at`]
        const when = new Date(whenIso || Number.NaN)
        if (!whenIso || Number.isNaN(when.getTime())) return []
        const label = rental.renter_name || rental.name || contentsOf(rental)
        const address = (rental[`${kind}_location`] ?? '').trim()
        return [{ transactionId: rental.id, kind, whenIso, when, label, address }]
      }),
    )

export interface RentalPickupReturnReminder {
  transactionId: string
  kind: 'pickup' | 'return'
  notificationType: 'pickup_reminder' | 'return_reminder'
  whenIso: string
  fireAt: Date
  label: string
  location: { address: string } | null
  mapsUrl: string | null
  tag: string
  route: string
}

/** The reminders for the next 30 days, in the order of the sub-rentals. */
export function buildRentalPickupReturnReminders(
  rentals: readonly RentalTransaction[],
  settings: Partial<DrivingReminderSettings> | undefined,
  now = new Date(),
): RentalPickupReturnReminder[] {
  const { enabled, leadMinutes } = normalizeDrivingReminders(settings)
  if (!enabled) return []
  return listRentalLegs(rentals).flatMap(({ transactionId, kind, whenIso, when, label, address }) => {
    const ahead = when.getTime() - now.getTime()
    if (ahead <= 0 || ahead > horizonMs) return []
    const location = address ? { address } : null
    return [
      {
        transactionId,
        kind,
        notificationType: `${kind}_reminder` as const,
        whenIso,
        fireAt: new Date(when.getTime() - leadMinutes * minuteMs),
        label,
        location,
        mapsUrl: mapsLink(location),
        tag: `${rentalReminderPrefix}${transactionId}:${kind}`,
        route: '/driving-mode',
      },
    ]
  })
}
