import { dayMs } from '@common/wallTime'
import { type InState, recordList } from '../recordKind'

/** What somebody has answered where two versions of a record differed. */
export interface SyncAnswer {
  id: string
  /** The kind of the record, as sync calls it. */
  type: string
  entityId: string
  /** The record and its field, as they read then. */
  title: string
  place: string
  /** The value that the record has since, in words. */
  stayed: string
  /** The value that was given up, in words. */
  went: string
  /** Whose version of the record holds what went. */
  wentFrom?: 'local' | 'remote'
  decidedBy: string
  /** ISO 8601. */
  decidedAt: string
}

declare module '@/types/appState' {
  interface AppState {
    syncAnswers: InState<typeof syncAnswers>
  }
}

/** Answers can be changed for as long as the cloud keeps both versions. */
export const answersKeptForMs = 90 * dayMs

export const syncAnswers = recordList<SyncAnswer>('syncAnswers', {
  isSensitive: true,
  isAutomatic: true,
  refersTo: { entityId: null },
})
