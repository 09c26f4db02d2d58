import type { ProjectCopy } from '@/data/companions'
import { editedAtOf } from '@/data/mergePayloads'
import { getLists } from '@/data/records'
import type { CameraLogRow } from '@/data/records/project-sections/cameraLogs'
import { isRecord } from '@/shared/utils/plain'
import type { AppState, EntityRecord, Project } from '@/types'
import { type ImportWarning, importBackupFile, type UnpackZip } from './importBackup'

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
  /** Takes in a colleague's copy that the same project lacks here: a phone without a network hands them on so. */
  lackedTakes?: LackedTakes[]
  /** Projects of the backup that somebody has deleted here since: nothing brings them back but the trash. */
  trashed?: Pick<Project, 'id' | 'name'>[]
  /** Projects that are here, if only in the trash, and stay as they are: those of the backup come beside them. */
  doubled?: Pick<Project, 'id' | 'name'>[]
}

export interface LackedTakes {
  projectId: string
  projectName: string
  takes: CameraLogRow[]
}

/** Takes keep their ids in every copy. Those that were deleted here since are lacking, too. */
function findLackedTakes(copies: readonly ProjectCopy[], current: AppState): LackedTakes[] {
  return copies.flatMap(({ from }) => {
    const own = current.projects.find(({ id }) => id === from.id)
    const known = new Set(own?.cameraLogs?.map(({ id }) => id))
    const takes = own ? (from.cameraLogs ?? []).filter(({ id }) => !known.has(id)) : []
    return own && takes.length ? [{ projectId: own.id, projectName: own.name, takes }] : []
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

export async function previewImport(
  input: string | Uint8Array | ArrayBuffer,
  current: AppState,
  readZip: UnpackZip,
  uid: string | null,
): Promise<ImportPreview> {
  const { state, warnings, meta } = await importBackupFile(input, current, readZip, uid)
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
  const lackedTakes = meta?.isOfSomebodyElse ? findLackedTakes(meta.copies, current) : []
  const named = (wanted: (project: Project) => unknown) =>
    current.projects.filter(wanted).map(({ id, name }) => ({ id, name }))
  const trashed = named(({ id, deletedAt }) => deletedAt && meta?.heldProjectIds?.includes(id))
  // A copy that an earlier import has made is only brought up to date.
  const here = new Set(current.projects.map(({ id }) => id))
  const copied = new Set(meta?.copies.flatMap(({ from, to }) => (here.has(to.id) ? [] : from.id)))
  const doubled = named(({ id }) => copied.has(id))
  return {
    warnings: meta ? [] : warnings,
    kinds,
    projectNames,
    ...(lackedTakes.length && { lackedTakes }),
    ...(trashed.length && { trashed }),
    ...(doubled.length && { doubled }),
  }
}
