import { mapRecords, nameOf, withFields, withRowIds, withShapes } from '@/shared/utils/shape'
import { type InState, recordList } from '../recordKind'

/** A drive that every shooting day of the production is copied to. */
export interface DataProjectDrive {
  id: string
  /** The directory handle, which each device keeps for itself. */
  handleId: string
  label: string
  addedAt: string
}

/** A production as whoever copies its cards sees it. */
export interface DataProject {
  id: string
  ownerId?: string | null
  name: string
  /** The name with which the copy of a project begins it: as long as nobody types another, it goes by the project's. */
  _named?: string | null
  /** Null for one that stands alone. */
  dashboardProjectId?: string | null
  soundMixerName?: string | null
  defaultTemplateId?: string | null
  drives: DataProjectDrive[]
  /** Drives that were removed since they had broken or got lost: their copies no longer count. */
  lostDrives?: DataProjectDrive[]
  deletedAt?: string | null
  createdAt?: string
  updatedAt?: string
}

declare module '@/types/appState' {
  interface AppState {
    dataProjects: InState<typeof dataProjects>
  }
}

export const dataProjects = recordList<DataProject>('dataProjects', {
  goesWith: { by: ['dashboardProjectId'], isCopied: true },
  refersTo: {
    dashboardProjectId: 'projects',
    defaultTemplateId: 'folderTemplates',
    ownerId: null,
    handleId: null,
  },
  texts: { soundMixerName: 'line' },
  defaults: () => ({ drives: [], deletedAt: null }),
  read: (stored) =>
    withFields(withShapes(stored, { soundMixerName: 'text' }), {
      name: nameOf(stored.name),
      drives: withRowIds(
        mapRecords<DataProjectDrive>(stored.drives, (drive) => drive),
        ({ handleId }) => handleId,
      ),
    }),
})
