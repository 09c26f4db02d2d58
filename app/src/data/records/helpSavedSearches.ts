import { type InState, recordList } from '../recordKind'

/** A search in Help that somebody wants to find again. */
export interface SavedHelpSearch {
  /** Made from the words of the search, as in the history. */
  id: string
  query: string
  /** ISO 8601. */
  createdAt?: string
}

declare module '@/types/appState' {
  interface AppState {
    helpSavedSearches: InState<typeof helpSavedSearches>
  }
}

/** Searches in Help that somebody kept. */
export const helpSavedSearches = recordList<SavedHelpSearch>('helpSavedSearches', {
  isSensitive: true,
  editedAt: 'createdAt',
  bookkeeping: ['query'],
})
