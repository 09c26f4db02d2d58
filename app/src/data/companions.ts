import { isRecord, ownValue } from '@/shared/utils/plain'
import type { OpenRecord, Project } from '@/types'
import type { RecordList } from './recordKind'

/** A project whose records are gone from this device. */
export interface Removal {
  /**
   * "deleted": for good, so whatever was kept for it goes, from the cloud too. "left": others go on planning it without
   * this person, and what they need stays. "elsewhere": another device of the person has deleted it and sees to the
   * cloud, where a restored project may have new files by now: only what lies here goes.
   */
  reason: 'deleted' | 'left' | 'elsewhere'
  /** What went with it. Records that outlive it, such as signed contracts, keep what belongs to them. */
  recordsOf<T extends { id: string }>(kind: RecordList<T>): readonly T[]
}

/** Where a project came from, by a copy or from a backup; `ids` leads from old rows and records to new ones. */
export interface ProjectCopy {
  from: Project
  to: Project
  ids: ReadonlyMap<string, string>
  /** Whether the project came with a backup and never was one of this device: nobody needs what it has left here. */
  isMoved?: boolean
}

/**
 * What a domain keeps for a project outside its records: files, and values in stores of their own. Each
 * `data/<domain>/companions.ts` exports one as `companions`, and `core/projects` runs them all. Which records go with a
 * project, and which outlive it, is said by their kinds (`partOf`, `goesWith`).
 *
 * Whatever fails throws. It is reported, the other domains go on, and a removal is tried again at the next start.
 */
export interface Companions {
  /** Gives a copy of a project what it needs of its own. */
  copy?(copy: ProjectCopy): Promise<unknown>
  /** What a backup takes along; null for nothing. It is asked for all projects at each backup, so it has to be quick. */
  export?(projectId: string): object | null
  /** Puts back what a backup of any age brought. What this device has stays, unless it is to be replaced. */
  import?(projectId: string, stored: unknown, options: { replaces: boolean }): unknown
  remove?(project: Project, removal: Removal): unknown
  /** Looks in the cloud for a file that a record names and this device lacks, by its path among the private files. */
  findFile?(path: string): Promise<Blob | null>
}

/**
 * Keeps something for a project, as people would make the domain do, with this text in it. Beside each `companions.ts`
 * stands a `companions.example.ts` with one as `example`: a test deletes the project for good and looks for the text.
 */
export type Example = (project: Project, text: string) => Promise<Partial<Project> | undefined>

/** What domains have exported, as a backup holds it: by its field there, and then by project. */
export type CompanionData = Readonly<Record<string, Readonly<Record<string, unknown>>>>

/** Backups had a field for these before there were others. */
const olderFields: Readonly<Record<string, string>> = { checklists: 'allProjectChecklists' }
const fieldStart = 'companions.'

export const backupFieldOf = (domain: string): string => olderFields[domain] ?? fieldStart + domain

export const isCompanionField = (field: string): boolean =>
  field.startsWith(fieldStart) || Object.values(olderFields).includes(field)

export const companionDataIn = (backup: OpenRecord): CompanionData =>
  Object.fromEntries(
    Object.entries(backup).flatMap(([field, value]) =>
      isCompanionField(field) && isRecord(value) ? [[field, value]] : [],
    ),
  )

/** The part of one project, under another id where it got one. */
export const companionDataOf = (data: CompanionData, projectId: string, newId = projectId): CompanionData =>
  Object.fromEntries(
    Object.entries(data).flatMap(([field, byProject]) => {
      const value = ownValue(byProject, projectId)
      return value === undefined ? [] : [[field, { [newId]: value }]]
    }),
  )
