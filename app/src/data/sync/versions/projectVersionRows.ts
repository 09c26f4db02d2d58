import { freeze } from '@/shared/utils/freeze'
import { isRecord } from '@/shared/utils/plain'
import type { Project, ProjectSnapshot, ProjectVersion } from '@/types'
import { computeHash } from '../rows/computeHash'
import type { VersionRow } from '../syncServer'

interface SplitProject {
  slimProject: object
  versionRows: readonly VersionRow[]
}

const known = new WeakMap<object, Promise<SplitProject>>()

const historyOf = (project: unknown): readonly ProjectVersion[] =>
  isRecord(project) && Array.isArray(project.versionHistory) ? project.versionHistory : []

/** A project as it travels: its history names the rows in which its snapshots stand. */
export function splitProjectVersions(project: object): Promise<SplitProject> {
  if (!historyOf(project).some(isApart)) return Promise.resolve({ slimProject: project, versionRows: [] })
  const split = known.get(project) ?? splitAnew(project as Project)
  if (Object.isFrozen(project)) known.set(project, split)
  return split
}

const isApart = (entry: ProjectVersion) =>
  isRecord(entry) && isRecord(entry.snapshot) && Number.isFinite(entry.version) && entry.version >= 1

async function splitAnew(project: Project): Promise<SplitProject> {
  const versionRows: VersionRow[] = []
  const versionHistory: ProjectVersion[] = []
  for (const entry of historyOf(project)) {
    if (!isApart(entry)) {
      versionHistory.push(entry)
      continue
    }
    const { snapshot, ...slim } = entry as ProjectVersion & { snapshot: ProjectSnapshot }
    const { version, createdAt } = slim
    const name = { projectId: project.id, version, createdAt }
    const id = await computeHash({ ...name, snapshot: await computeHash(snapshot) })
    const ownerUid = project.ownerUid as string | undefined
    versionRows.push({ id, ...name, snapshot, ...(ownerUid && { ownerUid }) })
    versionHistory.push({ ...slim, snapshotRow: id })
  }
  return { slimProject: freeze({ ...project, versionHistory }), versionRows }
}

/** The rows that the history of a project names. */
export const namedVersionRows = (project: unknown): string[] =>
  historyOf(project).flatMap((entry) => (isRecord(entry) && entry.snapshotRow) || [])

/** Puts snapshots back into the history, by the ids of their rows. What isn't at hand stays named. */
export function reattachVersionSnapshots<T>(project: T, snapshots: ReadonlyMap<string, ProjectSnapshot>): T {
  if (!namedVersionRows(project).some((id) => snapshots.has(id))) return project
  const versionHistory = historyOf(project).map((entry) => {
    const { snapshotRow = '', ...rest } = entry
    const snapshot = snapshots.get(snapshotRow)
    return snapshot ? { ...rest, snapshot } : entry
  })
  return { ...project, versionHistory }
}
