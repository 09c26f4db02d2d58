import { withShapes } from '@/shared/utils/shape'
import { type InState, recordList } from '../recordKind'

/** A file that was shared into the application and waits in the inbox, on all devices of its owner. */
export interface SharedDocument {
  id: string
  name: string
  mimeType: string
  size: number
  /** In milliseconds. */
  receivedAt: number
  /** In the bucket `share-inbox`. */
  attachmentPath: string | null
  /** Of the copy that waits for its upload on the device it came from. */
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
