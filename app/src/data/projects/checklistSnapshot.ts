import { isRecord } from '@/shared/utils/plain'
import { list } from '@/shared/utils/shape'
import type { OpenRecord } from '@/types'

export interface ChecklistSnapshot {
  templateId: string | null
  prep?: OpenRecord
  return?: OpenRecord
}

function withoutTicks(item: unknown): unknown {
  if (!isRecord(item)) return item
  const { checked, checkedAt, checkedBy, ...rest } = item
  return rest
}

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
