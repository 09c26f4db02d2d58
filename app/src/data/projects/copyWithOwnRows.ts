import { generateId } from '@/shared/utils/generateId'
import { isRecord } from '@/shared/utils/plain'
import type { Project } from '@/types'
import { copyProject } from './copyProject'

const ownLine = 'custom_'

/** Amounts of lines that somebody named stand under the ids of these lines. */
function withLineKeys<T>(value: T, ids: ReadonlyMap<string, string>): T
function withLineKeys(value: unknown, ids: ReadonlyMap<string, string>): unknown {
  if (!isRecord(value)) return value
  const keyOf = (key: string) => {
    const id = key.startsWith(ownLine) && ids.get(key.slice(ownLine.length))
    return id ? ownLine + id : key
  }
  return Object.fromEntries(
    Object.entries(value).map(([key, entry]) => [keyOf(key), withLineKeys(entry, ids)]),
  )
}

/**
 * A copy whose people, periods, tasks, places, folders and budget lines have ids of their own, too. Rules keep theirs:
 * by them the built-in ones are known.
 */
export function copyWithOwnRows(source: Project): Partial<Project> {
  const { crew = [], temporaryCrew = [], shootSchedule, checklists, productionHub, budget } = source
  const people = [...crew, ...temporaryCrew]
  const rows: readonly { id?: string }[] = [
    ...people,
    ...(shootSchedule?.prepPeriods ?? []),
    ...(shootSchedule?.shootingPeriods ?? []),
    ...(shootSchedule?.returnDays ?? []),
    ...(checklists?.prep?.items ?? []),
    ...(checklists?.return?.items ?? []),
    ...(productionHub?.shootLocations ?? []),
    ...(productionHub?.hotels ?? []),
    ...(source.documentFolders ?? []),
    ...(budget?.customLines ?? []),
  ]
  // Rows of older projects may have the id of their contact, which stays the same person.
  const contacts = new Set(people.map(({ contactId }) => contactId))
  const ids = new Map(
    rows.flatMap(({ id }) => (id && !contacts.has(id) ? [[id, generateId()] as const] : [])),
  )
  const copy = copyProject(source, ids)
  return {
    ...copy,
    ...(copy.budget && { budget: withLineKeys(copy.budget, ids) }),
    ...(copy.billingSettings && { billingSettings: withLineKeys(copy.billingSettings, ids) }),
  }
}
