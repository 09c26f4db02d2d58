/*
 * Prepares a year's bookings for export to DATEV. The year decides whether they are built from
 * receipts or from the journal; each way supplies a build function and a text, and Batches does
 * the rest the same for both. It calls build once with the saved settings to count the bookings,
 * and again with the typed numbers when the user exports.
 */
import { useCallback, useMemo } from 'react'
import { useBookSources } from '@/core/ledger'
import { journalWithin } from '@/data/accounting/ledger'
import type { DatevConfig } from '@/data/companies'
import { useTranslation } from '@/i18n'
import { SettingsCard } from '@/shared/components/SettingsCard'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { DatevFields } from './DatevFields'
import {
  type DatevBatches,
  datevBatchesOf,
  inYearsOf,
  journalBatchesOf,
  saveDatev,
} from './exports/datevExport'
import { ReportFrame } from './ReportFrame'
import type { ReportProps } from './reportProps'
import { useSaving } from './useSaving'
import { useTaxForm } from './useTaxForm'
import './ReportFrame.css'

/** The bookings of a year for the tax adviser's program. */
export function DatevReport(props: ReportProps) {
  const { lastEuerYear } = props.open
  // The last EÜR year itself still counts as one. With lastEuerYear 2023, the year 2023 comes from
  // receipts and 2024 from the journal; with null, all years come from the journal.
  const hasEuer = lastEuerYear !== null && props.place.year <= lastEuerYear
  return hasEuer ? <FromReceipts {...props} /> : <FromJournal {...props} />
}

function FromReceipts({ open, place }: ReportProps) {
  const { t } = useTranslation()
  const { books, issuer, datevConfig } = open
  const { year } = place
  // The callback has to stay stable, because Batches memoizes its result on it; a new function on
  // each render would build all batches again each time.
  const build = useCallback(
    (config: DatevConfig) => datevBatchesOf(year, books, issuer, config),
    [year, books, issuer],
  )
  const text = t(
    'reports.datev.text',
    'All invoices, expenses and cash entries of {year}, as your tax adviser imports them. Payments stay with the bank statements.',
    { year },
  )
  return <Batches {...{ build, datevConfig, place, text }} />
}

function FromJournal({ open: { issuer, datevConfig }, place }: ReportProps) {
  const { t } = useTranslation()
  const { year } = place
  const sources = useBookSources()
  // A calendar year lies in one or two business years.
  const entries = useMemo(
    () => journalWithin(sources, { from: `${year}-01-01`, to: `${year}-12-31` }),
    [sources, year],
  )
  // The config passes through inYearsOf with the sources and the year first, which the way from
  // receipts doesn't need.
  const build = useCallback(
    (config: DatevConfig) => journalBatchesOf(year, entries, issuer, inYearsOf(sources, year, config)),
    [year, entries, issuer, sources],
  )
  const text = t('reports.datev.journalText', 'The journal of {year}, as your tax adviser imports it.', {
    year,
  })
  return <Batches {...{ build, datevConfig, place, text }} />
}

interface BatchesProps extends Pick<ReportProps, 'place'> {
  /**
   * Takes the config as an argument, so the same bookings can be built with saved or with freshly
   * typed numbers.
   */
  build: (config: DatevConfig) => DatevBatches
  datevConfig: DatevConfig
  /** What is in the files. */
  text: string
}

function Batches({ build, datevConfig, place, text }: BatchesProps) {
  const { t, tPlural } = useTranslation()
  const save = useSaving()
  const form = useTaxForm()
  const { year } = place
  // These batches serve the count alone. The export doesn't reuse them, as they carry the saved
  // numbers.
  const batches = useMemo(() => build(datevConfig), [build, datevConfig])
  // Adds up the rows of the batches, so two batches of 40 and 12 rows show as 52 bookings.
  const count = batches.reduce((sum, { batch }) => sum + batch.rowCount, 0)
  const { beraterNr, mandantNr } = form.values
  // Both numbers must be filled in; one empty field is enough to block the export and show the
  // hint.
  const hasNumbers = beraterNr && mandantNr
  const refused = t(
    'reports.datev.refused',
    'DATEV refuses a file without both numbers. Ask your tax adviser for them.',
  )
  // An empty year is reported before missing numbers, since entering them wouldn't help there.
  // Without a reason the export is enabled.
  usePageExport({
    paper: {
      label: t('reports.datev.export', 'Export for DATEV'),
      disabledReason: !count
        ? t('reports.datev.nothing', 'There are no bookings in {year}.', { year })
        : hasNumbers
          ? undefined
          : refused,
      // What was typed a moment ago is not saved yet.
      make: () => save(() => saveDatev(build({ ...datevConfig, beraterNr, mandantNr }))),
    },
  })
  return (
    <ReportFrame place={place} files={[]}>
      <div className="reports-datev">
        <SettingsCard
          title={tPlural('reports.datev.bookings', count, {
            one: '{count} booking',
            other: '{count} bookings',
          })}
          text={text}
        >
          <div className="reports-fields">
            <DatevFields form={form} />
          </div>
          {!hasNumbers && <p className="secondary mt-3">{refused}</p>}
        </SettingsCard>
      </div>
    </ReportFrame>
  )
}
