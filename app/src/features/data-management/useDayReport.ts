/*
 * Collects a shooting day's data when asked and hands it to the PDF export, whose progress doubles
 * as the busy flag: anything but null, even 0, counts as busy.
 */
import { collectShootingReport } from '@/core/data-management'
import type { ShootingDay } from '@/data/records/shootingDays'
import { useDocumentExport } from '@/shared/hooks/documents/useDocumentExport'

/** Makes the report of a day anew, as it stands now. */
export function useDayReport() {
  const { progress, exportPdf } = useDocumentExport()
  const makeReport = (day: ShootingDay) => {
    const { data, fileName } = collectShootingReport(day)
    return exportPdf('shootingDayReport', data, fileName, { isBranded: true })
  }
  return { isBusy: progress !== null, makeReport: (day: ShootingDay) => void makeReport(day) }
}
