import { type InState, recordList } from '../recordKind'

/** A version of the terms that come with quotes. Its id is the hash of its text, so it never changes. */
export interface QuoteTerms {
  /** SHA-256 in hexadecimal. */
  id: string
  text: string
  /** Missing means the default company. */
  companyId?: string
  createdAt?: string
  updatedAt?: string
}

declare module '@/types/appState' {
  interface AppState {
    quoteTerms: InState<typeof quoteTerms>
  }
}

export const quoteTerms = recordList<QuoteTerms>('quoteTerms', {
  isLong: true,
  keepsDeleted: true,
  isLocked: (_, field) => field === 'id' || field === 'text',
  refersTo: { companyId: 'companies' },
})
