import { useMemo } from 'react'
import { collectShootingReport } from '@/core/data-management'
import type { PdfDocuments } from '@/data/pdf'
import type { ShootingDay } from '@/data/records/shootingDays'
import { useTranslation } from '@/i18n'
import { PdfPages } from '@/shared/components'
import { Spinner } from '@/shared/components/Spinner'
import { usePaperPreview } from '@/shared/hooks/documents/usePaperPreview'

export type ReportPart = NonNullable<PdfDocuments['shootingDayReport']['marked']>

interface ReportPaperProps {
  day: ShootingDay
  /** What somebody is writing. */
  marked?: ReportPart | null
}

/** The report as it will be printed. */
export function ReportPaper({ day, marked = null }: ReportPaperProps) {
  const { t, locale } = useTranslation()
  const content = useMemo(() => ({ ...collectShootingReport(day).data, marked }), [day, marked])
  const { pdfDocument, hasFailed } = usePaperPreview(
    'shootingDayReport',
    content,
    locale,
    async () => content,
  )
  return (
    <div className="report-paper">
      {hasFailed && (
        <p className="muted">
          {t('dailyReport.previewFailed', 'The preview was not made. Exporting may still work.')}
        </p>
      )}
      {pdfDocument ? <PdfPages pdfDocument={pdfDocument} /> : !hasFailed && <Spinner />}
    </div>
  )
}
