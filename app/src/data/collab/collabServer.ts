import type { Difference } from '@/shared/utils/difference'
import type { VersionRow } from '../sync/syncServer'
import type { Rates } from './priceFields'

/** A project as the server lists it for one of its members. */
export interface SharedProjectHead {
  projectId: string
  projectName: string
  ownerUid: string
  role: 'owner' | 'editor' | 'viewer'
  canViewBudget: boolean
  canViewAllContracts: boolean
  /** The version of the project's snapshot; null where there is none yet. */
  version: number | null
  budgetVersion: number | null
  /** What stands under these versions. Older servers don't say. */
  hash?: string | null | undefined
  budgetHash?: string | null | undefined
  /** When the project goes for everybody: set once its owner has deleted their account. */
  endsAt?: string | undefined
}

/** What several people plan, or what it costs: the second only goes to those who may see it. */
export type SnapshotPart = 'project' | 'budget'

export interface SharedSnapshot {
  version: number
  hash: string
  schemaVersion: number
  updatedAt: string
  updatedByUid: string | null
  updatedByDeviceId: string | null
  /** What the server holds under the number that the device knows; missing where it has forgotten that. */
  knownHash?: string
  /** Whole, or what leads to it from the version that the device knows. Neither when that is the same. */
  data?: object
  changes?: readonly Difference[]
}

export interface SnapshotUpdate {
  /** The version that it builds on, null for the first one. The server writes it over no other. */
  baseVersion: number | null
  /** For the first version: which one of the owner's record it takes the place of. */
  ownRev?: number | null
  /** What leads to this version from the one that it builds on. */
  difference?: Difference
  /** The whole project, where there is no difference. */
  data?: object
  hash: string
  schemaVersion: number
}

/** What a device had last of a project that it deletes. */
export interface KnownVersions {
  project: number | null
  budget: number | null
  /** Versions of the records beside the project, such as shots, by their keys in sync. */
  parts: Readonly<Record<string, number>>
}

export interface Written {
  uid: string | null
  /** Null where all was written anew. */
  difference: Difference | null
}

/** What people share, as the server keeps it. All of it answers for the person who is signed in. */
export interface CollabServer {
  /** Fails without a full session: no answer is no removal. */
  listProjects(): Promise<SharedProjectHead[]>
  getProjectSnapshot(
    projectId: string,
    part: SnapshotPart,
    knownVersion?: number | null,
  ): Promise<SharedSnapshot | null>
  /** What was written since that version, and by whom, the latest first. */
  listWritten(projectId: string, part: SnapshotPart, knownVersion: number): Promise<readonly Written[]>
  /** Whether the server was put back to a copy that is older than this version, so that nobody has ended the sharing. */
  hasLost(projectId: string, version: number, hash: string): Promise<boolean>
  /** What the project held when its sharing ended, for its owner alone. */
  getLastSnapshot(projectId: string, part: SnapshotPart): Promise<SharedSnapshot | null>
  /** Answers the number it was written under, or null when somebody else has written since. */
  updateSnapshot(projectId: string, part: SnapshotPart, update: SnapshotUpdate): Promise<number | null>
  /** Hands in, by field and row, what the own gear costs that an editor who sees no budget has added. */
  handInPrices(projectId: string, rates: Rates): Promise<void>
  /** The person's own project, which nobody else may take. Fails when it belongs to somebody else. */
  register(projectId: string): Promise<void>
  /** Takes this person out of the project; of an owner, it ends the sharing for everybody. */
  leave(projectId: string, isOwner: boolean): Promise<void>
  /**
   * Ends the sharing for the owner, and deletes the own record of the project with it. Answers false, and deletes
   * nothing, where others have edited since what the device knows.
   */
  deleteForGood(projectId: string, known: KnownVersions): Promise<boolean>
  /** The owner's own record, as the server holds it beside the snapshots; null when there is none. */
  findOwnRecord(
    projectId: string,
  ): Promise<{ rev: number; hash: string; deleted: boolean; updatedAt: string } | null>
  /** Saved versions of a project are rows of its owner. */
  keepVersions(ownerUid: string, rows: readonly VersionRow[]): Promise<void>
  fetchVersions(ownerUid: string, ids: readonly string[]): Promise<readonly VersionRow[]>
}
