/**
 * What the save guards would bring back, a feature may remove on purpose: it leaves a permit just before the
 * removal. A permit counts for one save that succeeds.
 */
const pickups = new Set<string>()
const records = new Set<string>()

/** Permits that the save under way has used. */
let used: { permits: Set<string>; key: string }[] = []

function consume(permits: Set<string>, key: string): boolean {
  if (!permits.delete(key)) return false
  used.push({ permits, key })
  return true
}

/** Called after a save. A save that failed is tried again, and needs its permits again. */
export function settlePermits(isSaved: boolean): void {
  if (!isSaved) {
    for (const { permits, key } of used) permits.add(key)
  }
  used = []
}

const pickupKey = (projectId: string, providerId: string) => `${projectId}::${providerId}`

export const permitPickupRemoval = (projectId: string, providerId: string): void => {
  pickups.add(pickupKey(projectId, providerId))
}

export const consumePickupPermit = (projectId: string, providerId: string): boolean =>
  consume(pickups, pickupKey(projectId, providerId))

const recordKey = (key: string, id: string) => `${key}/${id}`

/** Permits the removal of records that no longer change, by the key of their kind. */
export function permitRemoval(key: string, ids: readonly string[]): void {
  for (const id of ids) records.add(recordKey(key, id))
}

/** Permits the undo of an import to remove the finalized invoices that it brought. */
export const permitInvoiceRemoval = (ids: readonly string[]): void => permitRemoval('invoices', ids)

export const consumeInvoicePermit = (id: string): boolean => consume(records, recordKey('invoices', id))

/** Asked when a record is removed. The permit stays where a save guard asks for it again. */
export const takeRemovalPermit = (key: string, id: string, isAskedAgain: boolean): boolean =>
  isAskedAgain ? records.has(recordKey(key, id)) : records.delete(recordKey(key, id))
