import { type InState, recordList } from '../recordKind'

export type ProjectRole = 'owner' | 'editor' | 'viewer'

/** A project that several people plan, and what the person signed in here may do there. */
export interface SharedProject {
  /** Id of the project. */
  id: string
  ownerUid: string
  role: ProjectRole
  canViewBudget: boolean
  canViewAllContracts: boolean
  /** When the project ends for everybody, because its owner has deleted their account. */
  endsAt?: string | undefined
  /** Set where a newer version of the application wrote the project: this one can only show it. */
  schemaVersion?: number
  /** The project was deleted here for good, and the server has yet to hear that this person has left. */
  isLeft?: boolean
  /** The server was put back to a copy that doesn't know this person there yet. The project waits for another invitation. */
  isLost?: boolean
}

/** Viewers only read, and so does a version of the application that is too old. */
export const mayEditShared = ({ role, schemaVersion }: SharedProject): boolean =>
  role !== 'viewer' && !schemaVersion

declare module '@/types/appState' {
  interface AppState {
    sharedProjects: InState<typeof sharedProjects>
    sharedProjectPlaces: InState<typeof sharedProjectPlaces>
  }
}

/**
 * Where somebody keeps a shared project. It is no part of what its members share, so it travels between the devices of
 * each of them in a record of its own.
 */
export interface SharedProjectPlace {
  /** Id of the project. */
  id: string
  folderId?: string | null
  sortOrder?: number
  slug?: string
  archived?: boolean
  deletedAt?: string | null
  reminderSettings?: unknown
  updatedAt?: string
}

/** Projects that several people plan, as the server last told. A device without a network goes by it. */
export const sharedProjects = recordList<SharedProject>('sharedProjects', { syncsAs: null, staysHere: true })

export const sharedProjectPlaces = recordList<SharedProjectPlace>('sharedProjectPlaces', {
  refersTo: { folderId: 'projectFolders' },
})
