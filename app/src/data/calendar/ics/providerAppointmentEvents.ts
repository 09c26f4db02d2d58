import { saveFile } from '@/shared/utils/io/saveFile'
import { buildIcsCalendar, fileSlug, type IcsFileOptions } from './calendarIcsService'
import { icsBlob } from './icsBlob'

/** When a project's gear is picked up at one provider. */
export interface ProviderAppointmentEvent {
  id: string
  startDate: string
  endDate: string
  summary: string
  projectName?: string
  providerName?: string
  items?: readonly unknown[]
  /** Place, items and notes. */
  description?: string
}

/** Offers one appointment as a file; a person who cancels has chosen so. */
export async function exportProviderAppointmentToIcs(
  event: ProviderAppointmentEvent,
  options: Pick<IcsFileOptions, 'filename'> = {},
): Promise<{ filename: string }> {
  if (!event) throw new Error('exportProviderAppointmentToIcs: event is required')
  const { id, startDate, endDate, summary, projectName = '', providerName, items = [], description } = event
  const parts = [providerName || 'provider', projectName || 'project'].map(fileSlug)
  const filename =
    options.filename || `${['pickup', ...parts, startDate ? startDate.slice(0, 10) : ''].join('_')}.ics`
  const booking = {
    id,
    ownedGearId: '',
    startDate,
    endDate,
    gearLabel: summary,
    projectName,
    client: '',
    quantity: items.length,
    providerLabel: providerName,
  }
  const text = buildIcsCalendar([booking], {
    calendarName: `${projectName || 'Project'} — Pickup`,
    description,
  })
  await saveFile(icsBlob(text), filename)
  return { filename }
}
