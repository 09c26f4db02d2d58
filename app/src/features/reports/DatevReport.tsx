import { useMemo } from 'react'
import { useTranslation } from '@/i18n'
import { SettingsCard } from '@/shared/components/SettingsCard'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { DatevFields } from './DatevFields'
import { datevBatchesOf, saveDatev } from './exports/datevExport'
import { YearField } from './PeriodFields'
import { ReportFrame } from './ReportFrame'
import type { ReportProps } from './reportProps'
import { useSaving } from './useSaving'
import { useTaxForm } from './useTaxForm'

/** The bookings of a year for the tax adviser's program. */
export function DatevReport({ open: { books, issuer, datevConfig }, place }: ReportProps) {
  const { t, tPlural } = useTranslation()
  const save = useSaving()
  const form = useTaxForm()
  const { year } = place
  const batches = useMemo(
    () => datevBatchesOf(year, books, issuer, datevConfig),
    [year, books, issuer, datevConfig],
  )
  const count = batches.reduce((sum, { batch }) => sum + batch.rowCount, 0)
  const hasNumbers = form.values.beraterNr && form.values.mandantNr
  usePageExport({
    paper: {
      label: t('reports.datev.export', 'Export for DATEV'),
      disabledReason: !count
        ? t('reports.datev.nothing', 'There are no bookings in {year}.', { year })
        : hasNumbers
          ? undefined
          : t(
              'reports.datev.refused',
              'DATEV refuses a file without both numbers. Ask your tax adviser for them.',
            ),
      make: () => save(() => saveDatev(batches)),
    },
  })
  return (
    <ReportFrame place={place} period={<YearField place={place} />} files={[]}>
      <div className="reports-datev">
        <SettingsCard
          title={tPlural('reports.datev.bookings', count, {
            one: '{count} booking',
            other: '{count} bookings',
          })}
          text={t(
            'reports.datev.text',
            'All invoices, expenses and cash entries of {year}, as your tax adviser imports them. Payments stay with the bank statements.',
            { year },
          )}
        >
          <div className="reports-fields">
            <DatevFields form={form} />
          </div>
        </SettingsCard>
      </div>
    </ReportFrame>
  )
}
