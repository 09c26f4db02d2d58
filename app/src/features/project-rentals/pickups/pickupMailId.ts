/**
 * Packs project and provider into one mail id and reads them back; as JSON, the ids may themselves
 * contain colons.
 */
const start = 'pickup:'

/** What a mail about an appointment is about. */
export const pickupMailId = (projectId: string, providerId: string): string =>
  start + JSON.stringify([projectId, providerId])

export function readPickupMailId(id: string): { projectId: string; providerId: string } | null {
  if (!id.startsWith(start)) return null
  const [projectId, providerId] = JSON.parse(id.slice(start.length)) as [string, string]
  return { projectId, providerId }
}
