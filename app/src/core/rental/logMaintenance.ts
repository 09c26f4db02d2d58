import { type OwnedGearTimelineEvent, timelineEvents } from '@/data/records/timelineEvents'
import { toIsoDay } from '@/shared/utils/dates'
import { addRecord } from '../records'

export interface MaintenanceFields {
  owned_gear_id: string | null
  type: 'maintenance' | 'repair'
  /** Who did it. */
  provider?: string
  notes?: string
  /** "YYYY-MM-DD"; today without one. */
  date?: string
  cost?: number | null
}

/** Writes into the history of an own item that it was looked after. */
export function logMaintenance({
  owned_gear_id,
  type,
  provider = '',
  notes = '',
  date,
  cost = null,
}: MaintenanceFields): OwnedGearTimelineEvent {
  const who = provider.trim() && `Service: ${provider.trim()}`
  return addRecord(
    timelineEvents,
    {
      ...(owned_gear_id && { owned_gear_id }),
      event_type: type === 'repair' ? 'repair' : 'maintenance',
      start_date: date || toIsoDay(),
      notes: [who, notes.trim()].filter(Boolean).join(' — '),
      cost,
    },
    { isAutomatic: true },
  )
}
