/*
 * Edits the drives of a call sheet as forms, one per drive. It gathers suggestions from the live
 * project data and the sheet's snapshot, describes the fields, and leaves reading and writing of
 * the rows to what rowsOf returns for driveSchedule.
 */
import type { SheetDrive } from '@/data/records/project-sections/callSheets'
import { useTranslation } from '@/i18n'
import { type RowField, RowsEditor } from '../builder/RowsEditor'
import { rowsOf, type SectionProps } from './sectionProps'

/** Who drives whom, from where to where. */
export function DrivesSection(props: SectionProps) {
  const { t } = useTranslation()
  const { sheet, live } = props
  // An absent type or plate is dropped before joining, so type "Van" without a plate gives "Van"
  // with no trailing space.
  const vehicles = (live?.vehicles ?? []).map(({ type, plate }) => [type, plate].filter(Boolean).join(' '))
  // Names come from the snapshot kept on the sheet, while vehicles and places come from live data.
  // Without a snapshot there are simply no suggestions.
  const people = (sheet.snapshot?.crew ?? []).map(({ name }) => name)
  const places = (live?.locations ?? []).map(({ name = '' }) => name)
  const fields: RowField<SheetDrive>[] = [
    { name: 'vehicle', label: t('callSheet.drives.vehicle', 'Vehicle'), options: vehicles },
    { name: 'driver', label: t('callSheet.drives.driver', 'Driver'), options: people },
    { name: 'passengers', label: t('callSheet.drives.passengers', 'Passengers') },
    { name: 'departureTime', label: t('callSheet.drives.departureTime', 'Departure'), kind: 'time' },
    { name: 'departureLocation', label: t('callSheet.drives.from', 'From'), options: places },
    { name: 'arrivalTime', label: t('callSheet.drives.arrivalTime', 'Arrival'), kind: 'time' },
    { name: 'arrivalLocation', label: t('callSheet.drives.to', 'To'), options: places },
  ]
  return (
    <RowsEditor
      isForm
      fields={fields}
      addLabel={t('callSheet.drives.add', 'Add drive')}
      {...rowsOf(props, 'driveSchedule')}
    />
  )
}
