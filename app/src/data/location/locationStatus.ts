export const locationStatuses = ['scouting', 'option', 'confirmed', 'backup', 'rejected'] as const
export type LocationStatus = (typeof locationStatuses)[number]

/** An unknown status counts as the first one. */
export const readLocationStatus = (status: string | undefined): LocationStatus =>
  locationStatuses.find((known) => known === status) ?? 'scouting'

/** Whether a location stays in the list, but no longer asks for attention. */
export const isSetAside = (status: string | undefined): boolean =>
  ['backup', 'rejected'].includes(readLocationStatus(status))
