import { keepReported } from '@common/sourceLabel'
import { generateId } from '@/shared/utils/generateId'
import { isRecord } from '@/shared/utils/plain'
import type { OpenRecord } from '@/types'
import { moodboardSceneId } from './preproduction'
import { replaceIds } from './projects'
import type { AnyList } from './recordKind'
import { getLists } from './records'

type Part = OpenRecord & { id: string }

/** Records by the keys of the state. */
export type RecordsByKind = Record<string, readonly Part[]>

/** Kinds whose records go with a project: they are backed up with it and deleted for good with it. */
export const followingKinds: readonly AnyList[] = getLists().filter(
  ({ partOf, goesWith }) => partOf || goesWith,
)

/** Kinds whose records are a part of a project, such as its shots. */
export const partKinds: readonly AnyList[] = followingKinds.filter(({ partOf }) => partOf)

const isCopied = ({ partOf, goesWith }: AnyList) => Boolean(partOf || goesWith?.isCopied)

/** What goes with a project, also by way of other records. */
export function recordsWith(state: OpenRecord, projectId: string, kinds = followingKinds): RecordsByKind {
  const found = new Map<string, Part[]>()
  const idsOf = (key: unknown): ReadonlySet<unknown> =>
    new Set(key === 'projects' ? [projectId] : find(String(key)).map(({ id }) => id))

  function find(key: string): Part[] {
    const known = found.get(key)
    if (known) return known
    found.set(key, []) // for kinds that name each other
    const kind = followingKinds.find((other) => other.key === key)
    const fields: readonly string[] = kind?.partOf ? [kind.partOf] : (kind?.goesWith?.by ?? [])
    const links = fields.map((field) => [field, idsOf(kind?.refersTo?.[field])] as const)
    const all: unknown[] = kind && Array.isArray(state[key]) ? (state[key] as unknown[]) : []
    const ours = all.filter(
      (record): record is Part => isRecord(record) && links.some(([field, ids]) => ids.has(record[field])),
    )
    found.set(key, ours)
    return ours
  }
  return Object.fromEntries(kinds.map(({ key }) => [key, find(key)]))
}

/** What goes with a project; records that outlive it are left out. */
export function recordsToRemove(state: OpenRecord, projectId: string): RecordsByKind {
  const all = recordsWith(state, projectId)
  return Object.fromEntries(
    followingKinds.map(({ key, goesWith }) => [
      key,
      (all[key] ?? []).filter((record) => !goesWith?.stays?.(record)),
    ]),
  )
}

/** Whether something names the project that stays when it is deleted for good. */
export const isOutlived = (state: OpenRecord, projectId: string): boolean =>
  getLists().some(({ key, partOf, goesWith, refersTo = {} }) => {
    const fields: readonly string[] =
      goesWith?.by ?? Object.keys(refersTo).filter((field) => refersTo[field] === 'projects')
    const stays = (record: OpenRecord) => !record.deleted && (!goesWith || !!goesWith.stays?.(record))
    const all: unknown[] =
      !partOf && fields.length && Array.isArray(state[key]) ? (state[key] as unknown[]) : []
    return all.some(
      (record) => isRecord(record) && fields.some((field) => record[field] === projectId) && stays(record),
    )
  })

/** What a copy of the project gets copies of. */
export const recordsToCopy = (state: OpenRecord, projectId: string): RecordsByKind =>
  recordsWith(state, projectId, followingKinds.filter(isCopied))

/** What a copy gets copies of that plans another job. */
export const recordsToPlan = (state: OpenRecord, projectId: string): RecordsByKind =>
  recordsWith(
    state,
    projectId,
    followingKinds.filter((kind) => isCopied(kind) && !kind.goesWith?.isPast),
  )

/** What comes back with the project itself, and never with a copy of it. */
export const recordsToReturn = (state: OpenRecord, projectId: string): RecordsByKind =>
  recordsWith(
    state,
    projectId,
    followingKinds.filter((kind) => !isCopied(kind)),
  )

/** New ids for the parts of a copied project. `ids` has that of the project, and gets theirs. */
export function nameCopies(
  parts: RecordsByKind,
  projectId: string,
  ids: Map<string, string>,
  newId: (old: string) => string = generateId,
) {
  // Each project has one scene for its moodboard, whose id follows from its own.
  ids.set(moodboardSceneId(projectId), moodboardSceneId(ids.get(projectId) ?? projectId))
  for (const { id } of Object.values(parts).flat()) {
    if (!ids.has(id)) ids.set(id, keepReported(id, newId(id)))
  }
}

/** The copies, with all their links leading to copies. */
export const copyParts = (parts: RecordsByKind, ids: ReadonlyMap<string, string>): Record<string, Part[]> =>
  Object.fromEntries(
    Object.entries(parts).map(([key, ofKind]) => [
      key,
      ofKind.filter(({ deleted }) => !deleted).map((part) => replaceIds(part, ids) as Part),
    ]),
  )
