import { lackedBy } from '@/data/camera-logs'
import { rowsIn } from '@/data/changes'
import { editedAtOf } from '@/data/mergePayloads'
import { getLists } from '@/data/records'
import type { Contract } from '@/data/records/contracts'
import type { Expense } from '@/data/records/expenses'
import type { CameraLogRow } from '@/data/records/project-sections/cameraLogs'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { isRecord } from '@/shared/utils/plain'
import type { Row } from '@/shared/utils/rows'
import type { AppState, EntityRecord, Project } from '@/types'
import {
  type ImportMeta,
  type ImportWarning,
  importBackupFile,
  type OfAnother,
  type UnpackZip,
} from './importBackup'

export interface ImportedKind {
  /** The name of the list in the state: "projects", "contacts" … */
  stateKey: string
  /** Records that are not here yet. */
  added: number
  /** Records that are newer in the backup and take the place of those here. */
  updated: number
}

export interface ImportPreview {
  /** Why nothing can be imported. */
  warnings: ImportWarning[]
  kinds: ImportedKind[]
  /** Names of the projects that come in or change, the first few. */
  projectNames: string[]
  /** Projects whose newer version in the backup takes the place of the one here. */
  replaced?: ReplacedProject[]
  /** Takes that the same project lacks here, or of which it says less: a phone without a network hands them on so. */
  lackedTakes?: LackedTakes[]
  /** Projects of the backup that somebody has deleted here since: nothing brings them back but the trash. */
  trashed?: Pick<Project, 'id' | 'name'>[]
  /** Other records that somebody has deleted here since. They have no trash. */
  deleted?: DeletedRecord[]
  /** Projects that are here, if only in the trash, and stay as they are: those of the backup come beside them. */
  doubled?: Pick<Project, 'id' | 'name'>[]
  /** Everything of another account, which may be a colleague's, or an older one of the same person. */
  ofAnother?: OfAnother
}

export interface DeletedRecord {
  /** The name of its list in the state. */
  stateKey: string
  id: string
  name: string
}

export interface ReplacedProject {
  id: string
  name: string
  /** Rows such as gear and takes that the newer version lacks: only this device has them, or somebody has deleted them there. */
  lost: Row[]
  /** Those of them that nobody can log again. */
  lostTakes: CameraLogRow[]
}

export interface LackedTakes {
  projectId: string
  projectName: string
  takes: CameraLogRow[]
}

/**
 * Takes of the backup that a project lacks also after the import, because it is the newer one or gets a second one beside
 * it. They keep their ids in every copy. Those that were deleted here since are lacking, too.
 */
function findLackedTakes(
  { copies }: ImportMeta,
  heldProjects: readonly Project[],
  current: AppState,
  imported: AppState,
): LackedTakes[] {
  const held = new Map([...heldProjects, ...copies.map(({ from }) => from)].map((from) => [from.id, from]))
  const here = idsOf(current.projects)
  return imported.projects.flatMap(({ id, name, deletedAt, cameraLogs = [] }) => {
    const known = new Map(cameraLogs.map((take) => [take.id, take]))
    const takes = (held.get(id)?.cameraLogs ?? []).filter((take) => {
      const own = known.get(take.id)
      return !own || Object.keys(lackedBy(own, take)).length > 0
    })
    return takes.length && here.has(id) && !deletedAt ? [{ projectId: id, projectName: name, takes }] : []
  })
}

function findReplaced(current: AppState, imported: AppState): ReplacedProject[] {
  const before = new Map(current.projects.map((project) => [project.id, project]))
  return compare(current.projects, imported.projects).updated.flatMap((newer) => {
    const own = before.get(newer.id)
    if (!own || own.deletedAt) return []
    const kept = new Set([...rowsIn(newer)].map(({ id }) => id))
    const isLost = ({ id }: Row) => !kept.has(id)
    const lostTakes = (own.cameraLogs ?? []).filter(isLost)
    return [{ id: own.id, name: own.name, lost: [...rowsIn(own)].filter(isLost), lostTakes }]
  })
}

/** What people delete as a whole, and how each is called. These records stay, marked as deleted, and win as the newer ones. */
const namesOfDeleted: Readonly<Record<string, (record: never) => string | undefined>> = {
  timesheetProjects: ({ name, role }: TimesheetProject) => [name, role].filter(Boolean).join(', '),
  contracts: ({ formData: { contractor, subject } }: Contract) => contractor.name || subject.position,
  expenses: ({ vendor, description }: Expense) => vendor || description,
}

function findDeleted(current: AppState, held: AppState): DeletedRecord[] {
  return Object.entries(namesOfDeleted).flatMap(([stateKey, nameOf]) => {
    const known = new Set(records(held[stateKey]).flatMap(({ id, deleted }) => (deleted ? [] : id)))
    return records(current[stateKey])
      .filter(({ id, deleted }) => deleted && known.has(id))
      .map((record) => ({ stateKey, id: record.id, name: nameOf(record as never) ?? '' }))
  })
}

const namesShown = 5

const records = (value: unknown): EntityRecord[] =>
  Array.isArray(value) ? value.filter((entry): entry is EntityRecord => isRecord(entry)) : []

/** The merged state may hold the backup's copy of a record although both say the same. */
function hasChanged(before: EntityRecord, after: EntityRecord): boolean {
  if (before === after) return false
  const stamp = editedAtOf(before)
  return stamp || editedAtOf(after)
    ? stamp !== editedAtOf(after)
    : JSON.stringify(before) !== JSON.stringify(after)
}

function compare(before: unknown, after: unknown) {
  const known = new Map(records(before).map((record) => [record.id, record]))
  const added: EntityRecord[] = []
  const updated: EntityRecord[] = []
  for (const record of records(after)) {
    const own = known.get(record.id)
    if (!own) added.push(record)
    else if (hasChanged(own, record)) updated.push(record)
  }
  return { added, updated }
}

const idsOf = (projects: readonly Project[]) => new Set(projects.map(({ id }) => id))

export async function previewImport(
  input: string | Uint8Array | ArrayBuffer,
  current: AppState,
  readZip: UnpackZip,
  uid: string | null,
  withoutTheRest?: boolean,
): Promise<ImportPreview> {
  const { state, warnings, meta } = await importBackupFile(input, current, readZip, uid, withoutTheRest)
  const kinds: ImportedKind[] = []
  const projectNames: string[] = []
  const note = (stateKey: string, before: unknown, after: unknown) => {
    const { added, updated } = compare(before, after)
    if (added.length || updated.length) kinds.push({ stateKey, added: added.length, updated: updated.length })
    if (stateKey === 'projects')
      projectNames.push(...[...added, ...updated].slice(0, namesShown).map(({ name }) => String(name ?? '')))
  }
  if (meta) {
    for (const { key, staysHere } of getLists()) {
      if (!staysHere) note(key, current[key], state[key])
    }
    note('deviceLibrary', current.deviceLibrary.items, state.deviceLibrary.items)
  }
  // Without those that were in the trash by then.
  const heldProjects = (meta?.held?.projects ?? []).filter(({ deletedAt }) => !deletedAt)
  const replaced = meta ? findReplaced(current, state) : []
  const lackedTakes = meta ? findLackedTakes(meta, heldProjects, current, state) : []
  const named = (wanted: (project: Project) => unknown) =>
    current.projects.filter(wanted).map(({ id, name }) => ({ id, name }))
  const deleted = meta?.held ? findDeleted(current, meta.held) : []
  const here = idsOf(current.projects)
  // A copy that an earlier import has made is only brought up to date.
  const copied = (meta?.copies ?? []).flatMap(({ from, to }) => (here.has(to.id) ? [] : from))
  const copiedIds = idsOf(copied)
  const doubled = named(({ id }) => copiedIds.has(id))
  // Projects of a colleague's backup are held under new ids: here they are known by those that they had.
  const wanted = idsOf([...heldProjects, ...copied.filter(({ deletedAt }) => !deletedAt)])
  const trashed = named(({ id, deletedAt }) => deletedAt && wanted.has(id))
  return {
    warnings: meta ? [] : warnings,
    kinds,
    projectNames,
    ...(replaced.length && { replaced }),
    ...(lackedTakes.length && { lackedTakes }),
    ...(trashed.length && { trashed }),
    ...(deleted.length && { deleted }),
    ...(doubled.length && { doubled }),
    ...(meta?.ofAnother && { ofAnother: meta.ofAnother }),
  }
}
