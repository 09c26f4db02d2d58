import { withShapes } from '@/shared/utils/shape'
import { type InState, recordList } from '../recordKind'

/** A file that was shared into the application and waits in the inbox, on all devices of its owner. */
export interface SharedDocument {
  id: string
  name: string
  mimeType: string
  size: number
  /** Time in milliseconds since 1970. */
  receivedAt: number
  /** Path in the bucket `share-inbox`. */
  attachmentPath: string | null
  /** Key of the copy that waits for its upload, on the device where the file was shared. */
  attachmentBlobKey: string | null
  attachmentUrl: string | null
  pendingClientToken?: string | null
}

declare module '@/types/appState' {
  interface AppState {
    sharedDocuments: InState<typeof sharedDocuments>
  }
}

export const sharedDocuments = recordList<SharedDocument>('sharedDocuments', {
  read: (stored) => withShapes(stored, { name: 'text', mimeType: 'text' }),
})
