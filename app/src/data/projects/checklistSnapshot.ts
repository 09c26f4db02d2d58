/*
 * Prepares checklists for use outside their own project. One path takes unknown data, checks its
 * shape and drops the tick fields from each item of both sections; the other takes typed
 * checklists and drops only due dates, so ticks stay there. Both build new objects and leave their
 * input unchanged.
 */
import { isRecord } from '@/shared/utils/plain'
import { list } from '@/shared/utils/shape'
import type { OpenRecord } from '@/types'
import type { ProjectChecklists } from '../records/project-sections/checklists'

export interface ChecklistSnapshot {
  templateId: string | null
  prep?: OpenRecord
  return?: OpenRecord
}

function withoutTicks(item: unknown): unknown {
  // Entries that are no records, such as plain strings, have no tick to lose and keep their place
  // in the list.
  if (!isRecord(item)) return item
  const { checked, checkedAt, checkedBy, ...rest } = item
  return rest
}

/**
 * A section that is no record gives undefined, so the result gets no key for it.
 */
const strip = (section: unknown): OpenRecord | undefined =>
  isRecord(section) ? { ...section, items: list(section.items).map(withoutTicks) } : undefined

/** A checklist as others receive it: without who ticked what. */
export function stripChecklistSnapshot(snapshot: unknown): ChecklistSnapshot | null {
  if (!isRecord(snapshot)) return null
  const prep = strip(snapshot.prep)
  const returned = strip(snapshot.return)
  return {
    templateId: typeof snapshot.templateId === 'string' ? snapshot.templateId : null,
    ...(prep && { prep }),
    ...(returned && { return: returned }),
  }
}

const undated = <List extends ProjectChecklists['prep']>(list: List): List =>
  list && { ...list, items: list.items.map(({ dueDate, ...task }) => task) }

/** The tasks for another job: the days on which they were due are over there. */
export const withoutDueDates = (checklists: ProjectChecklists): ProjectChecklists => ({
  ...checklists,
  ...(checklists.prep && { prep: undated(checklists.prep) }),
  ...(checklists.return && { return: undated(checklists.return) }),
})
