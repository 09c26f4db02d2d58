/** "lost": the browser gives back its databases only to a page that loads anew, as Safari does after a long sleep. */
export type SaveFailure = 'full' | 'lost' | 'unavailable'

export interface SaveStatus {
  /** Something that the user entered is not written yet. */
  isPending: boolean
  lastSavedAt: number | null
  /** Why the last save failed; it is tried again until it succeeds. */
  failure: SaveFailure | null
}

export function failureOf(error: unknown): SaveFailure {
  const { name, message } = (error ?? {}) as Partial<Error>
  if (name === 'QuotaExceededError') return 'full'
  return name === 'UnknownError' && /server lost/i.test(message ?? '') ? 'lost' : 'unavailable'
}

export const isSameStatus = (one: SaveStatus, other: SaveStatus): boolean =>
  one.isPending === other.isPending && one.failure === other.failure && one.lastSavedAt === other.lastSavedAt
