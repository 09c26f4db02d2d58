/**
 * What the save guards would bring back, a feature may remove on purpose: it leaves a permit just before the
 * removal. A permit counts once.
 */
const pickups = new Set<string>()
const invoices = new Set<string>()

const pickupKey = (projectId: string, providerId: string) => `${projectId}::${providerId}`

export const permitPickupRemoval = (projectId: string, providerId: string): void => {
  pickups.add(pickupKey(projectId, providerId))
}

export const consumePickupPermit = (projectId: string, providerId: string): boolean =>
  pickups.delete(pickupKey(projectId, providerId))

/** For the undo of an import, which takes back the finalized invoices that it brought. */
export function permitInvoiceRemoval(ids: readonly string[]): void {
  for (const id of ids) invoices.add(id)
}

export const consumeInvoicePermit = (id: string): boolean => invoices.delete(id)
