import { useMemo } from 'react'
import { collectShootingReport } from '@/core/data-management'
import type { PdfDocuments } from '@/data/pdf'
import type { ShootingDay } from '@/data/records/shootingDays'
import { useTranslation } from '@/i18n'
import { PaperPreview } from '@/shared/components/PaperPreview'

export type ReportPart = NonNullable<PdfDocuments['shootingDayReport']['marked']>

interface ReportPaperProps {
  day: ShootingDay
  /** The part that somebody is writing. */
  marked?: ReportPart | null
}

/** The report as it will be printed. */
export function ReportPaper({ day, marked = null }: ReportPaperProps) {
  const { locale } = useTranslation()
  const content = useMemo(() => ({ ...collectShootingReport(day).data, marked }), [day, marked])
  return (
    <PaperPreview kind="shootingDayReport" content={content} locale={locale} collect={async () => content} />
  )
}
