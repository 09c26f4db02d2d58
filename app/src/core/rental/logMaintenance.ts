import type { Changes } from '@/data/changes'
import { type OwnedGearTimelineEvent, timelineEvents } from '@/data/records/timelineEvents'
import { toIsoDay } from '@/shared/utils/dates'
import { addRecord, inOneStep, removeRecord, updateRecord } from '../records'

const apart = { isAutomatic: true }

export interface MaintenanceFields {
  owned_gear_id: string | null
  type: 'maintenance' | 'repair' | 'calibration'
  /** Name of whoever did the work. */
  provider?: string
  notes?: string
  /** Day of the work, "YYYY-MM-DD"; without it, today. */
  date?: string
  cost?: number | null
  /** The planned work that was done with it. */
  planned_work?: string | undefined
}

const separator = ' — '
const providerMark = 'Service: '
const calibrationMark = 'Calibration'

/**
 * Calendars and older versions know maintenance and repairs alone, and read the notes: these say that it was a
 * calibration, and who did the work.
 */
function eventOf({
  owned_gear_id,
  type,
  provider = '',
  notes = '',
  date,
  cost = null,
  ...link
}: MaintenanceFields) {
  const who = provider.trim() && providerMark + provider.trim()
  const what = type === 'calibration' && calibrationMark
  return {
    ...(owned_gear_id && { owned_gear_id }),
    ...(link.planned_work && { planned_work: link.planned_work }),
    event_type: type === 'repair' ? 'repair' : 'maintenance',
    start_date: date || toIsoDay(),
    notes: [what, who, notes.trim()].filter(Boolean).join(separator),
    cost,
  }
}

/** An entry of the history as it was typed. */
export function readMaintenance(
  event: OwnedGearTimelineEvent,
): Required<Omit<MaintenanceFields, 'planned_work'>> {
  const parts = (event.notes ?? '').split(separator)
  const isCalibration = parts[0] === calibrationMark
  if (isCalibration) parts.shift()
  const provider = parts[0]?.startsWith(providerMark) ? (parts.shift() ?? '').slice(providerMark.length) : ''
  return {
    owned_gear_id: event.owned_gear_id ?? null,
    type: event.event_type === 'repair' ? 'repair' : isCalibration ? 'calibration' : 'maintenance',
    provider,
    notes: parts.join(separator),
    date: event.start_date?.slice(0, 10) ?? '',
    cost: event.cost ?? null,
  }
}

/** What was done to an item, and not where it was. */
export const isMaintenance = ({ event_type }: OwnedGearTimelineEvent): boolean =>
  event_type === 'maintenance' || event_type === 'repair'

/** Writes into the history of an own item that it was looked after. */
export const logMaintenance = (fields: MaintenanceFields): OwnedGearTimelineEvent =>
  addRecord(timelineEvents, eventOf(fields), apart)

export const changeMaintenance = (id: string, fields: MaintenanceFields): Changes =>
  inOneStep(() => void updateRecord(timelineEvents, id, eventOf(fields), apart), apart)

export const deleteMaintenance = (id: string): Changes =>
  inOneStep(() => removeRecord(timelineEvents, id, apart), apart)
