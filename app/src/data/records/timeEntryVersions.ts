import { type InState, recordList } from '../recordKind'
import type { TimeEntry } from './timeEntries'

/** A day as it was when it was handed in. Only its owner ever sees it. */
export interface TimeEntryVersion {
  id: string
  entryId: string
  snapshotData?: TimeEntry
  userId?: string
  versionCreatedAt?: string
  reason?: string
  updatedAt?: string
}

declare module '@/types/appState' {
  interface AppState {
    timeEntryVersions: InState<typeof timeEntryVersions>
  }
}

export const timeEntryVersions = recordList<TimeEntryVersion>('timeEntryVersions', {
  refersTo: {
    entryId: 'timeEntries',
    userId: null,
    timesheetProjectId: 'timesheetProjects',
    deviceLibraryItemId: 'deviceLibrary',
    refId: null,
  },
})
