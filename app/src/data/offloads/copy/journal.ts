import type { CopyJob, CopyProgress, ProblemKind } from './copyTypes'

/** A file of the card. By name, size and time a copy that goes on knows the card again. */
export interface CardFile {
  path: string
  size: number
  modified: number
}

/** "copied" waits to be read back, as does "found", which was there before; "equal" was read back. */
export type CopyStage = 'found' | 'copied' | 'equal' | ProblemKind

/** How far a file has come. */
export interface JournalFile {
  path: string
  xxh64: string
  sha256: string
  hashedAt: string
  /** How far the file is on each drive, by its `root`. */
  drives: Record<string, CopyStage>
}

/** A copy as the next start finds it. */
export interface CopyJournal {
  id: string
  job: CopyJob
  files: CardFile[]
  /** Paths that were on each drive before: whatever else is there now, this copy has made. */
  present: Record<string, string[]>
  startedAt: number
  /** The progress as it was shown last. */
  progress: CopyProgress
}

/** Keeps what the next start needs. */
export interface JournalStore {
  read(id: string): Promise<{ copy: CopyJournal; files: JournalFile[] } | null>
  begin(copy: CopyJournal): Promise<void>
  note(id: string, files: readonly JournalFile[], progress: CopyProgress): Promise<void>
}
