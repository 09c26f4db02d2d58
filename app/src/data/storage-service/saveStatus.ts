import type { StateChange } from '@/data/persistence'
import { isRecord } from '@/shared/utils/plain'

/** "lost": the browser gives back its databases only to a page that loads anew, as Safari does after a long sleep. */
export type SaveFailure = 'full' | 'lost' | 'unavailable'

export interface SaveStatus {
  /** Something that the user entered is not written yet. */
  isPending: boolean
  lastSavedAt: number | null
  /** Why the last save failed; it is tried again until it succeeds. */
  failure: SaveFailure | null
  /** Names of records that no save can take as they are; everything else is saved. */
  refused: readonly string[]
}

export function failureOf(error: unknown): SaveFailure {
  const { name, message } = (error ?? {}) as Partial<Error>
  if (name === 'QuotaExceededError') return 'full'
  return name === 'UnknownError' && /server lost/i.test(message ?? '') ? 'lost' : 'unavailable'
}

export const isSameStatus = (one: SaveStatus, other: SaveStatus): boolean =>
  one.isPending === other.isPending &&
  one.failure === other.failure &&
  one.lastSavedAt === other.lastSavedAt &&
  one.refused.join('\n') === other.refused.join('\n')

const naming = ['name', 'title', 'label', 'vendor']

/** What a person calls the record of a change. */
export function titleOf(change: StateChange): string {
  const value = change.kind === 'order' ? undefined : change.value
  const names = isRecord(value) ? naming.map((field) => value[field]) : []
  return names.find((name): name is string => typeof name === 'string' && name !== '') ?? change.key
}
