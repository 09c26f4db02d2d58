import { isRecord } from '@/shared/utils/plain'
import type { AppState, EntityRecord, Project, ProjectSnapshot, ProjectVersion } from '@/types'
import { collectLensNames, scrubSnapshot } from './gearListNormalizer'
import { list, mapList, numberOrNull, text } from './shape'

interface Renumbering {
  project: Project
  /** Old number of each version to its new one. */
  newNumbers: ReadonlyMap<number, number>
}

function renumber(project: Project): Renumbering | null {
  const history = list<ProjectVersion>(project.versionHistory).filter(isRecord) as ProjectVersion[]
  const current = Number.isFinite(Number(project.version ?? 1)) ? Number(project.version ?? 1) : 1
  const highest = Math.max(0, ...history.map(({ version }) => numberOrNull(version) ?? 0))
  if (current < highest || (!history.length && current <= 1)) return null
  const sorted = history.toSorted((a, b) => {
    const [first, second] = [text(a.createdAt), text(b.createdAt)]
    return first < second ? -1 : first > second ? 1 : 0
  })
  if (current === sorted.length + 1 && sorted.every(({ version }, index) => version === index + 1))
    return null

  const next = sorted.length + 1
  const newNumbers = new Map(sorted.map(({ version }, index) => [version, index + 1]))
  const renumbered: Project = {
    ...project,
    version: next,
    versionHistory: sorted.map((entry, index) => ({ ...entry, version: index + 1, id: `v${index + 1}` })),
    syncRev: (numberOrNull(project.syncRev) ?? 0) >= 1 ? project.syncRev : current,
  }
  if (isRecord(project.baseline)) {
    const { baseline } = project
    renumbered.baseline = { ...baseline, version: newNumbers.get(baseline.version) ?? next }
  }
  const exported = numberOrNull(project.lastExportedVersion)
  if (exported !== null && exported > next) renumbered.lastExportedVersion = next
  return { project: renumbered, newNumbers }
}

/** Numbers the versions 1 to n again, oldest first, where they drifted from the project's own version. */
export const renumberVersionHistory = <T extends Project>(project: T): T =>
  isRecord(project) ? ((renumber(project)?.project as T | undefined) ?? project) : project

/** A stored version: the snapshot that its project's history names by number. */
export interface ProjectVersionRow extends EntityRecord {
  projectId: string
  version: number
  snapshot?: ProjectSnapshot
}

export const projectVersionRowId = (projectId: string, version: number): string => `${projectId}::v${version}`

const rowsOf = (state: AppState) => list<ProjectVersionRow>(state.projectVersions)

function attachSnapshots(project: Project, rows: readonly ProjectVersionRow[]): Project {
  if (!rows.length || !Array.isArray(project.versionHistory)) return project
  const snapshots = new Map(rows.map(({ version, snapshot }) => [version, snapshot]))
  const versionHistory = mapList(project.versionHistory, (entry) => {
    const snapshot = isRecord(entry) && !entry.snapshot ? snapshots.get(entry.version) : undefined
    return snapshot ? { ...entry, snapshot } : entry
  })
  return versionHistory === project.versionHistory ? project : { ...project, versionHistory }
}

/**
 * Renumbers every project whose versions drifted, and its stored versions with it: these are found by number,
 * so a history renumbered alone would show other days' gear lists.
 */
export function renumberStoredVersions(state: AppState): AppState {
  let projectVersions = rowsOf(state)
  const projects = mapList(state.projects, (project) => {
    if (!renumber(project)) return project
    const isOwn = (row: ProjectVersionRow) => isRecord(row) && row.projectId === project.id
    const renumbering = renumber(attachSnapshots(project, projectVersions.filter(isOwn)))
    if (!renumbering) return project
    projectVersions = mapList(projectVersions, (row) => {
      const version = isOwn(row) ? renumbering.newNumbers.get(row.version) : undefined
      return version === undefined || version === row.version
        ? row
        : { ...row, version, id: projectVersionRowId(project.id, version) }
    })
    return renumbering.project
  })
  return projects === state.projects
    ? state
    : { ...state, projects, ...(projectVersions !== state.projectVersions && { projectVersions }) }
}

export function scrubLensNamesFromProjectVersions(state: AppState): AppState {
  const rows = rowsOf(state)
  if (!rows.length || !Array.isArray(state.projects)) return state
  const lensNames = new Map(
    state.projects.filter(isRecord).map((project) => [project.id, collectLensNames(project)]),
  )
  const projectVersions = mapList(rows, (row) => {
    const names = isRecord(row) ? lensNames.get(row.projectId) : undefined
    return names?.length ? scrubSnapshot(row, names) : row
  })
  return projectVersions === rows ? state : { ...state, projectVersions }
}
