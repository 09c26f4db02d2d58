export const locationStatuses = ['scouting', 'option', 'confirmed', 'backup', 'rejected'] as const
export type LocationStatus = (typeof locationStatuses)[number]

/** An unknown status counts as the first one. */
export const readLocationStatus = (status: string | undefined): LocationStatus =>
  locationStatuses.find((known) => known === status) ?? 'scouting'

/** These stay in the list, but no longer ask for attention. */
export const isSetAside = (status: string | undefined): boolean =>
  ['backup', 'rejected'].includes(readLocationStatus(status))
