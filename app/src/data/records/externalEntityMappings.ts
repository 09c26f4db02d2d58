import { type InState, recordList } from '../recordKind'

/** What a record of ours is called in another program. */
export interface ExternalEntityMapping {
  id: string
  provider: string
  /** "quotation" or "invoice", for what was handed over. */
  entityType: string
  internalId: string
  externalId: string
  externalNumber?: string
  /** Address that opens the record in the other program. */
  deeplink?: string
  createdAt?: string
  updatedAt?: string
}

declare module '@/types/appState' {
  interface AppState {
    externalEntityMappings: InState<typeof externalEntityMappings>
  }
}

export const externalEntityMappings = recordList<ExternalEntityMapping>('externalEntityMappings', {
  keepsDeleted: true,
  refersTo: { internalId: 'projects', externalId: null },
})
