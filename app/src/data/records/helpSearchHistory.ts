import { type InState, recordList } from '../recordKind'

/** What somebody looked for in Help. */
export interface HelpSearch {
  /** Made from the words of the search: two devices note the same one once. */
  id: string
  query: string
  /** ISO 8601. */
  searchedAt?: string
  hadResults?: boolean
}

declare module '@/types/appState' {
  interface AppState {
    helpSearchHistory: InState<typeof helpSearchHistory>
  }
}

/** The last searches in Help. People type names and numbers there. */
export const helpSearchHistory = recordList<HelpSearch>('helpSearchHistory', {
  isSensitive: true,
  isAutomatic: true,
  editedAt: 'searchedAt',
  bookkeeping: ['query', 'hadResults'],
})
