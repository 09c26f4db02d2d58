import { mapRecords, texts, withFields, withShapes } from '@/shared/utils/shape'
import type { OffloadStatus } from '../data-management'
import { type InState, recordList } from '../recordKind'

export interface VerificationIssue {
  /** What is wrong with a copied file, such as "differs" or "missing". */
  kind: string
  path: string
  details?: string
}

/** The copy of one card. */
export interface Offload {
  id: string
  transferSessionId: string
  /** The card in its shooting day. Null where none had its label when the copy arrived: then the label tells. */
  cardId?: string | null
  kind: string
  cameraLetter: string | null
  cardLabel: string
  reelNumber: number
  sourcePath: string | null
  destinationPaths: string[]
  status: OffloadStatus
  bytesCopied: number
  totalBytes: number
  sdrManifestId: string | null
  startedAt: string | null
  completedAt: string | null
  verificationIssues: VerificationIssue[]
  createdAt: string
  updatedAt: string
  deletedAt: string | null
}

declare module '@/types/appState' {
  interface AppState {
    offloads: InState<typeof offloads>
  }
}

/** Copies of single cards. Like their sessions they travel through a table of their own. */
export const offloads = recordList<Offload>('offloads', {
  syncsAs: null,
  goesWith: { by: ['transferSessionId'], isCopied: true, isPast: true },
  refersTo: { transferSessionId: 'transferSessions', cardId: null, sdrManifestId: null },
  defaults: () => ({
    cameraLetter: null,
    sourcePath: null,
    destinationPaths: [],
    status: 'pending',
    bytesCopied: 0,
    totalBytes: 0,
    sdrManifestId: null,
    startedAt: null,
    completedAt: null,
    verificationIssues: [],
    deletedAt: null,
  }),
  read: (stored) =>
    withFields(withShapes(stored, { cardLabel: 'text', reelNumber: 'number' }), {
      destinationPaths: texts(stored.destinationPaths),
      verificationIssues: mapRecords<VerificationIssue>(stored.verificationIssues, (issue) => issue),
    }),
})
