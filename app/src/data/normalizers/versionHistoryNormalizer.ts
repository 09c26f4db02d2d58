import { isRecord } from '@/shared/utils/plain'
import { list, mapList, numberOrNull, text } from '@/shared/utils/shape'
import type { AppState, EntityRecord, Project, ProjectSnapshot, ProjectVersion } from '@/types'
import { versionNumbers } from '../projects/versionNumbers'
import { collectLensNames, scrubSnapshot } from './gearListNormalizer'

/**
 * Whether the numbers follow from one that somebody set: they stand on paper, also where two devices counted on from different
 * ones. Numbers from 1 on without a gap are what an older build makes of them.
 */
function areSetByHand(
  sorted: readonly ProjectVersion[],
  current: number,
  starts: Project['versionStarts'] = {},
): boolean {
  const numbers = [...sorted.map(({ version }) => version), current]
  return (
    Object.keys(starts).length > 0 &&
    new Set(numbers).size === numbers.length &&
    numbers.some((version, index) => version !== index + 1)
  )
}

/** Numbers the versions anew; null when nothing drifted. */
function renumber(project: Project): Project | null {
  const history = list<ProjectVersion>(project.versionHistory).filter(isRecord) as ProjectVersion[]
  const current = Number.isFinite(Number(project.version ?? 1)) ? Number(project.version ?? 1) : 1
  const highest = Math.max(0, ...history.map(({ version }) => numberOrNull(version) ?? 0))
  if (current < highest || (!history.length && current <= 1)) return null
  const sorted = history.toSorted((a, b) => {
    const first = text(a.createdAt)
    const second = text(b.createdAt)
    if (first < second) return -1
    if (first > second) return 1
    return 0
  })
  if (areSetByHand(sorted, current, project.versionStarts)) return null
  const numbers = versionNumbers(sorted.length, project.versionStarts)
  const next = numbers.at(-1) ?? 1
  const numberAt = (index: number) => numbers[index] ?? index + 1
  if (current === next && sorted.every(({ version }, index) => version === numberAt(index))) return null

  const newNumbers = new Map(sorted.map(({ version }, index) => [version, numberAt(index)]))
  const renumbered: Project = {
    ...project,
    version: next,
    versionHistory: sorted.map((entry, index) => ({
      ...entry,
      version: numberAt(index),
      id: `v${numberAt(index)}`,
    })),
    syncRev: (numberOrNull(project.syncRev) ?? 0) >= 1 ? project.syncRev : current,
  }
  if (isRecord(project.baseline)) {
    const { baseline } = project
    renumbered.baseline = { ...baseline, version: newNumbers.get(baseline.version) ?? next }
  }
  const exported = numberOrNull(project.lastExportedVersion)
  if (exported !== null && exported > next) renumbered.lastExportedVersion = next
  return renumbered
}

/**
 * Numbers the versions 1 to n again, oldest first, where they drifted from the project's own version. What somebody set by
 * hand is no drift.
 */
export const renumberVersionHistory = <T extends Project>(project: T): T =>
  isRecord(project) ? ((renumber(project) as T | null) ?? project) : project

/** A snapshot that its project's history names by the number of the version. */
interface ProjectVersionRow extends EntityRecord {
  projectId: string
  version: number
  snapshot?: ProjectSnapshot
}

const rowsOf = (state: AppState) => list<ProjectVersionRow>(state.projectVersions)

/**
 * Older states kept snapshots beside their projects, found by the number of the version. They go back into the history
 * before numbers that drifted are put right: else a version would show another day's gear list.
 */
export function normalizeStoredVersions(state: AppState): AppState {
  const rows = rowsOf(state)
  const attached = new Set<ProjectVersionRow>()
  const attach = (project: Project): Project => {
    if (!rows.length || !Array.isArray(project.versionHistory)) return project
    const versionHistory = mapList(project.versionHistory, (entry) => {
      const row = rows.find((one) => one.projectId === project.id && one.version === entry.version)
      if (!row?.snapshot) return entry
      attached.add(row)
      return entry.snapshot ? entry : { ...entry, snapshot: row.snapshot }
    })
    return versionHistory === project.versionHistory ? project : { ...project, versionHistory }
  }
  const projects = mapList(state.projects, (project) => renumberVersionHistory(attach(project)))
  const isChanged = attached.size || projects !== state.projects
  return isChanged
    ? {
        ...state,
        projects,
        ...(attached.size && { projectVersions: rows.filter((row) => !attached.has(row)) }),
      }
    : state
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
