import { generateId } from '@/shared/utils/generateId'
import { isRecord } from '@/shared/utils/plain'
import type { OpenRecord } from '@/types'
import { moodboardSceneId } from './preproduction'
import { replaceIds } from './projects'
import type { RecordList } from './recordKind'
import { recordKinds } from './records'

type Part = OpenRecord & { id: string }

/** Kinds whose records are a part of a project, such as its shots. */
// biome-ignore lint/suspicious/noExplicitAny: they hold records of all types
export const partKinds: readonly RecordList<any>[] = [...recordKinds.values()].filter(
  (kind) => kind.shape === 'list' && kind.partOf,
  // biome-ignore lint/suspicious/noExplicitAny: see above
) as RecordList<any>[]

export const isPartOf =
  ({ partOf }: Pick<RecordList<Part>, 'partOf'>, projectId: string) =>
  (record: OpenRecord) =>
    !!partOf && record[partOf] === projectId

/** What belongs to a project, by the keys of the state. */
export const partsOf = (state: OpenRecord, projectId: string): Record<string, Part[]> =>
  Object.fromEntries(
    partKinds.map((kind) => {
      const all = Array.isArray(state[kind.key]) ? (state[kind.key] as unknown[]) : []
      return [kind.key, all.filter((part): part is Part => isRecord(part) && isPartOf(kind, projectId)(part))]
    }),
  )

/** New ids for the parts of a copied project. `ids` has that of the project, and gets theirs. */
export function nameCopies(
  parts: Record<string, readonly Part[]>,
  projectId: string,
  ids: Map<string, string>,
) {
  // Each project has one scene for its moodboard, whose id follows from its own.
  ids.set(moodboardSceneId(projectId), moodboardSceneId(ids.get(projectId) ?? projectId))
  for (const { id } of Object.values(parts).flat()) if (!ids.has(id)) ids.set(id, generateId())
}

/** The copies, with all their links leading to copies. */
export const copyParts = (
  parts: Record<string, readonly Part[]>,
  ids: ReadonlyMap<string, string>,
): Record<string, Part[]> =>
  Object.fromEntries(
    Object.entries(parts).map(([key, ofKind]) => [
      key,
      ofKind.filter(({ deleted }) => !deleted).map((part) => replaceIds(part, ids) as Part),
    ]),
  )
