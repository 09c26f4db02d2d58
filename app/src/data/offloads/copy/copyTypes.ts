import type { OffloadStatus } from '../../data-management'

/** A drive: in the browser the id of a kept directory, in the desktop shell a path. */
export interface CopyDestination {
  root: string
  label: string
}

/** The copy of one card to its drives. */
export interface CopyJob {
  /** The id of the offload record. */
  id: string
  /** The project with which its traces on this device are deleted. */
  projectId?: string | null
  cardLabel: string
  /** The card: in the browser the id of a kept directory, in the desktop shell a path. */
  sourceRoot: string
  /** Where the card's files go, by names from a drive's root down. The last one is the card's own folder. */
  folder: readonly string[]
  destinations: readonly CopyDestination[]
  /** Whom the hash lists name. */
  username?: string
}

/** What keeps a whole card or drive from going on. */
export type CopyStop =
  /** Faults of the card: */
  | 'no-files'
  | 'card-gone'
  | 'other-card'
  /** The drive's folder is the card, lies in it, or holds it; or two drives are one. */
  | 'same-place'
  /** Faults of card or drive: */
  | 'no-permission'
  /** Faults of a drive: */
  | 'drive-gone'
  | 'drive-full'
  | 'drive-locked'
  /** The page was closed or crashed in the middle. */
  | 'interrupted'
  /** Another window copies it. */
  | 'elsewhere'
  | 'failed'

export type ProblemKind =
  /** Another file of this name is there; it stays. */
  | 'exists'
  /** The copy isn't what the card holds. */
  | 'differs'
  | 'missing'
  /** The card does not give it. */
  | 'unreadable'
  | 'name-too-long'
  | 'not-written'

export interface CopyProblem {
  path: string
  size: number
  /** The drive's `root`. */
  drive: string
  kind: ProblemKind
}

export interface DriveProgress extends CopyDestination {
  status: OffloadStatus
  stop: CopyStop | null
  /** Files that are on the drive, and those of them that were read back and are equal. */
  copied: number
  verified: number
  copiedBytes: number
  verifiedBytes: number
  /** When the drive will be done, or was; null as long as nobody can know. */
  readyAt: number | null
  /** What somebody has to do before it is read back once more. */
  awaits: 'unplug' | 'plug' | null
  /** Whether the drive was unplugged between writing and reading back: then nothing came from the computer's memory. */
  wasUnplugged: boolean
  /** The hash lists stand beside the files. */
  hasLists: boolean
}

export interface CopyProgress {
  id: string
  cardLabel: string
  status: OffloadStatus
  isPaused: boolean
  stop: CopyStop | null
  /** Null until the files are counted. Hidden ones, and those with names that the browser refuses, aren't in it. */
  files: number | null
  bytes: number | null
  startedAt: number
  /** When the card can go back. */
  readyAt: number | null
  drives: readonly DriveProgress[]
  problems: readonly CopyProblem[]
}

/** What a card holds, to compare with what the camera says. */
export interface CardSurvey {
  files: number
  bytes: number
  /** Ids of the copies by which this device took the same files before; missing where it can't tell. */
  earlierCopies?: readonly string[]
}

/** Files of the card whose names are taken on a drive by others. */
export interface CollisionReport {
  totalCollisions: number
  /** The collisions of each drive that has any; the first few by name. */
  collisions: { destinationLabel: string; count: number; sample: string[] }[]
  /** Labels of drives of which nobody knows. */
  unreadable: string[]
  /** Where the card goes instead, if another one lies in the planned folder. */
  folder?: readonly string[]
}

export interface RunningCopy {
  pause(): void
  resume(): void
  /** Half a file never stays; whole ones do. */
  cancel(): void
  /** Settles when the copy has ended, however it did. */
  ended: Promise<CopyProgress>
}

export type PlannedCopy = Pick<CopyJob, 'sourceRoot' | 'folder' | 'destinations'>

export interface CopyOptions {
  /**
   * Copies nothing, and reads all drives back once more: at once, or after each was unplugged, so that nothing comes
   * from the computer's memory.
   */
  rereads?: 'now' | 'after-unplug'
}

/** Who copies: the desktop shell, or the browser itself. */
export interface CopyProvider {
  /** Begins a copy, or goes on with one that stopped: what is on the drives already isn't copied again. */
  start(
    job: CopyJob,
    onProgress: (progress: CopyProgress) => void,
    options?: CopyOptions,
  ): Promise<RunningCopy>
  /** Counts what is on a card. */
  survey(sourceRoot: string, onProgress?: (survey: CardSurvey) => void): Promise<CardSurvey>
  /** What a copy would find on the drives; null where the desktop shell can't tell. */
  findCollisions(job: PlannedCopy, signal: AbortSignal): Promise<CollisionReport | null>
}
