import { mapRecords, record, text, withFields, withRowIds } from '@/shared/utils/shape'
import { type InState, recordList } from '../recordKind'

export interface SessionForm {
  /** "YYMMDD" */
  sessionDate: string
  productionName: string
  cameraPackages: string[]
  /** The highest number of a reel so far, by camera letter. */
  reelCounters?: Record<string, number>
}

export interface SessionDrive {
  id: string
  label: string
  handleId: string
  isPrimary: boolean
}

/** The cards of a day that were copied together. */
export interface TransferSession {
  id: string
  /** Null for copies from before there were shooting days. */
  shootingDayId: string | null
  /** The project of copies from before there were shooting days. */
  projectId?: string | null
  label: string
  sessionForm?: SessionForm
  drives: SessionDrive[]
  /** Somebody marked the session as done, whatever its copies say. */
  manualComplete?: { at: string; by?: string | null } | null
  deletedAt?: string | null
  createdAt?: string
  updatedAt?: string
}

declare module '@/types/appState' {
  interface AppState {
    transferSessions: InState<typeof transferSessions>
  }
}

/** Cards that were copied together. They travel through a table of their own, so that the server can follow a copy. */
export const transferSessions = recordList<TransferSession>('transferSessions', {
  syncsAs: null,
  goesWith: { by: ['shootingDayId', 'projectId'], isCopied: true, isPast: true },
  refersTo: { shootingDayId: 'shootingDays', projectId: 'projects', handleId: null },
  defaults: () => ({ drives: [], deletedAt: null }),
  read: (stored) =>
    withFields(stored, {
      label: text(stored.label),
      ...(stored.sessionForm && { sessionForm: record(stored.sessionForm) as unknown as SessionForm }),
      drives: withRowIds(
        mapRecords<SessionDrive>(stored.drives, (drive) => drive),
        ({ handleId }) => handleId,
      ),
    }),
})
