import { getRecord } from '@/core/records'
import { type CalendarEntry, isPickup } from '@/data/calendar'
import { timelineEvents } from '@/data/records/timelineEvents'

/** The page on which an entry is kept, where that is not the calendar itself. */
export function placeOfEntry(entry: CalendarEntry): string | null {
  if (entry.source !== 'gear') return null
  if (isPickup(entry)) return `/project/${entry.projectId}?tab=rental`
  const gearId = getRecord(timelineEvents, entry.recordId)?.owned_gear_id
  return gearId ? `/owned-gear?focus=gear:${encodeURIComponent(gearId)}` : null
}
