import { permitPickupRemoval, permitRemoval } from '@/data/records/guards/removalPermits'
import type { Changes } from '../changes'
import { recordKinds } from '../records'

const pickupsOf = (record: object | undefined): object =>
  (record as { providerPickupAppointments?: object } | undefined)?.providerPickupAppointments ?? {}

/** What another device was allowed to remove may go here too: the save guards would bring it back, to all devices. */
export function permitReceived(changes: Changes): void {
  for (const { key, id, before, after } of changes) {
    if (before && !after && recordKinds.get(key)?.isLocked) permitRemoval(key, [id])
    if (key !== 'projects' || !after) continue
    for (const providerId of Object.keys(pickupsOf(before))) {
      if (!(providerId in pickupsOf(after))) permitPickupRemoval(id, providerId)
    }
  }
}
