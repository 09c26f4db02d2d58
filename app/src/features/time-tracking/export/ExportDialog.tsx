/*
 * Lets a person pick a week or a month of a timesheet, see the paper for it and take it away as a
 * PDF or a CSV. The period picks the entries, the entries and the possibly retyped name go into
 * useTimesheetPaper, and its preview, switches and make function come back for the markup. The PDF
 * takes one path for saving and sharing: the name is stored, the file is made, and only a finished
 * file goes on. Two things can hold it up: a missing name, which also blocks the CSV, and days
 * over the German limit until they are accepted.
 */
import { dayNumber } from '@common/wallTime'
import { FileDown, FileSpreadsheet, Share2 } from 'lucide-react'
import { useMemo, useState } from 'react'
import { isOwnMailName, knownOwnName } from '@/core/companies'
import { updateRecord } from '@/core/records'
import { shareTimesheetPdf, type TimesheetOptions, timesheetFileName } from '@/data/pdf/timesheet'
import type { Agreement } from '@/data/records/customAgreements'
import { type TimesheetProject, timesheetProjects } from '@/data/records/timesheetProjects'
import { buildTimesheetCsv, isComputed } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import {
  Button,
  Dialog,
  InlineErrorMessage,
  Notice,
  PdfPages,
  Segmented,
  Select,
  TextField,
  ToggleSwitch,
} from '@/shared/components'
import { Spinner } from '@/shared/components/Spinner'
import { exportFile } from '@/shared/hooks/documents/exportFile'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { weekNumber, weekOf } from '@/shared/utils/calendarDays'
import { csvBlob } from '@/shared/utils/io/buildCsv'
import type { Timesheet } from '../useTimesheet'
import { useTimesheetPaper } from './useTimesheetPaper'
import './ExportDialog.css'

interface ExportDialogProps {
  sheet: TimesheetProject
  /**
   * Null when there is none. The check for days over the limit then finds nothing, since it asks
   * for an agreement with the country DE.
   */
  agreement: Agreement | null
  /**
   * Source of the entries for both periods. Its first and last are day numbers, and both of those
   * days belong to the month.
   */
  timesheet: Timesheet
  /**
   * A day number. It only decides which week is chosen when the dialog opens.
   */
  day: number
  /**
   * Called when the dialog is dismissed, by the button that leads back to the days, and after a
   * PDF was saved. Sharing and the CSV leave the dialog open.
   */
  onClose: () => void
}

/** Exports a timesheet: the paper as it will leave, with what it shows beside it. */
export default function ExportDialog({ sheet, agreement, timesheet, day, onClose }: ExportDialogProps) {
  const { t, locale } = useTranslation()
  const formats = useDayFormats()
  // The keys are the day numbers of Mondays. They need the comparing function, as a plain sort
  // would compare them as texts, and the last one has to be the latest week for the fallback
  // below.
  const weeks = useMemo(() => [...timesheet.byWeek.keys()].sort((a, b) => a - b), [timesheet])
  const [period, setPeriod] = useState<'week' | 'month'>('month')
  // The week of the given day if the timesheet has it, otherwise the latest one, and 0 if there
  // are no weeks at all. With weeks 100, 107 and 114, a day in week 107 selects 107, and a day in
  // week 121 selects 114. This runs once, so a later change of the day does not move the choice.
  const [week, setWeek] = useState(() => (weeks.includes(weekOf(day)) ? weekOf(day) : weeks.at(-1)) ?? 0)
  const [isAccepted, setIsAccepted] = useState(false)
  const isMonth = period === 'month'
  // Both the paper and the CSV are made from this list, so they cover the same days. Entries that
  // are not computed are left out first. The dates are texts with the year in front, so comparing
  // them as texts puts them in order of time.
  const entries = useMemo(
    () =>
      timesheet.ofSheet
        .filter(isComputed)
        .filter(({ date }) => {
          // A date that can't be read becomes NaN, which fails both comparisons, so such an entry
          // is in no month.
          const number = dayNumber(date)
          return isMonth ? number >= timesheet.first && number <= timesheet.last : weekOf(number) === week
        })
        .toSorted((a, b) => a.date.localeCompare(b.date)),
    [timesheet, isMonth, week],
  )
  // A missing name and one of nothing but spaces both end up as an empty text here.
  const written = sheet.crewMemberName?.trim() ?? ''
  // Decided once, when the dialog opens. The name is stored as soon as its field loses focus, and
  // a check on every render could then take the field away while the person may still want to
  // correct it.
  const [isNameless] = useState(!written || isOwnMailName(written))
  // The name that is already known for the person goes before the one on the sheet, which is only
  // the fallback. It matters only where the sheet is nameless.
  const [name, setName] = useState(() => knownOwnName() || written)
  // Puts the typed name on the paper at once, before it is stored in the record. A sheet that had
  // a proper name passes through as it is, so the preview's input stays the same object.
  const named = useMemo(
    () => (isNameless ? { ...sheet, crewMemberName: name.trim() } : sheet),
    [sheet, isNameless, name],
  )
  const paper = useTimesheetPaper({ sheet: named, agreement, entries, isMonth })
  const { options, setOption, pdfDocument, hasFailed, make, isMaking } = paper
  // Dates of the chosen period only, so another week or month can bring up the warning or make it
  // go away. Under agreements of other countries the flag on an entry is ignored.
  const tooLong =
    agreement?.country === 'DE'
      ? entries.filter((entry) => entry.hasMaxHoursViolation).map(({ date }) => date)
      : []
  // Holds back saving and sharing the PDF, not the CSV. Nothing sets the acceptance back, so one
  // click counts for every period chosen afterwards.
  const isWaiting = tooLong.length > 0 && !isAccepted
  // Stores the name only if it differs from the record, as this runs on every blur and again
  // before each PDF. Spaces typed where no name was stored compare as two empty texts, and nothing
  // is written.
  const keepName = () => {
    const crewMemberName = name.trim()
    if (isNameless && crewMemberName !== (sheet.crewMemberName ?? ''))
      updateRecord(timesheetProjects, sheet.id, { crewMemberName })
  }
  // Serves as condition and explanation in one: the buttons show this text as the reason why they
  // are disabled, and undefined leaves them enabled.
  const missing =
    isNameless && !name.trim() ? t('timeTracking.export.nameMissing', 'Write your name first') : undefined

  // The name is stored first because a form can be submitted from the keyboard while the field
  // still has focus, so without a blur. If making the file fails, made is null and the dialog
  // stays open with the error message. After saving it closes only if exportFile reports success.
  const hand = async (way: 'save' | 'share') => {
    keepName()
    const made = await make()
    if (!made) return
    const { blob, filename } = made
    if (way === 'save') {
      if (await exportFile(blob, filename)) onClose()
      return
    }
    // The hint is given its own placeholder as the value for filename, so the translated text
    // still contains {filename} when it is passed on, beside the real name.
    await shareTimesheetPdf({
      blob,
      filename,
      subject: t('timeTracking.export.subject', 'Timesheet {name}', { name: sheet.name ?? '' }),
      body: t('timeTracking.export.body', 'My timesheet is attached.'),
      manualAttachHint: `\n\n${t('timeTracking.export.attach', 'Please attach the file "{filename}", which was just saved on this device.', { filename: '{filename}' })}`,
    })
  }
  // Uses the entries of the chosen period but none of the switches, which shape the PDF alone.
  const saveCsv = () =>
    void exportFile(
      csvBlob(buildTimesheetCsv(entries, sheet, t, locale)),
      timesheetFileName(entries, named, { locale, isMonth, ending: 'csv' }),
    )

  // Each row holds the option, its label and sometimes a hint. The two surcharge columns can only
  // be switched for a month, because useTimesheetPaper turns both on for a week whatever is
  // chosen, and a switch would do nothing there.
  const switches: [keyof TimesheetOptions, string, string?][] = [
    ['includeCosts', t('timeTracking.export.costs', 'Include costs')],
    [
      'includeSignature',
      t('timeTracking.export.signature', 'Signature'),
      t('timeTracking.export.signatureHint', 'Yours, and a line for production'),
    ],
    ['showTurnaround', t('timeTracking.export.turnaround', 'Broken turnaround')],
    ...(isMonth
      ? ([
          ['showOvertime', t('timeTracking.export.overtimeColumns', 'Overtime surcharges')],
          ['showNight', t('timeTracking.export.nightColumn', 'Night surcharges')],
        ] satisfies [keyof TimesheetOptions, string][])
      : []),
    ['nightInQuarters', t('timeTracking.export.quarters', 'Night in 15-minute steps')],
    ['includeGear', t('timeTracking.export.gear', 'Gear used')],
    ['includeExpenses', t('timeTracking.export.expenses', 'Linked expenses')],
  ]
  // Submitting is the same as saving the PDF. The missing name is checked here as well, so that
  // this rule does not depend on the button alone. The spinner stands in for the paper until there
  // is a document, but not after a failure, when the error message takes its place.
  return (
    <Dialog
      isOpen
      width={1180}
      title={t('timeTracking.export.title', 'Export timesheet')}
      onClose={onClose}
      onSubmit={() => void (!missing && hand('save'))}
      actions={
        <>
          <Button icon={FileSpreadsheet} disabledReason={missing} onClick={saveCsv}>
            CSV
          </Button>
          <Button
            icon={Share2}
            disabled={isWaiting || isMaking}
            disabledReason={missing}
            onClick={() => void hand('share')}
          >
            {t('timeTracking.export.share', 'Share')}
          </Button>
          <Button
            type="submit"
            variant="primary"
            icon={FileDown}
            busy={isMaking}
            disabled={isWaiting}
            disabledReason={missing}
          >
            {t('timeTracking.export.pdf', 'Export PDF')}
          </Button>
        </>
      }
    >
      {isNameless && (
        <TextField
          label={t('timeTracking.project.crewName', 'Your name')}
          hint={t('timeTracking.export.nameHint', 'Production has to know whose hours these are.')}
          autoComplete="name"
          autoFocus
          value={name}
          onChange={setName}
          onBlur={keepName}
        />
      )}
      {isWaiting && (
        <Notice
          tone="warning"
          actions={
            <>
              <Button onClick={onClose}>{t('timeTracking.export.back', 'Back to the days')}</Button>
              <Button onClick={() => setIsAccepted(true)}>
                {t('timeTracking.export.anyway', 'Export all the same')}
              </Button>
            </>
          }
        >
          {t(
            'timeTracking.submit.maxHoursDEWarningExport',
            'This PDF would include days above the 12h legal cap of your German collective agreement. Those hours cannot be shown in weekly or monthly timesheets. Please reduce the hours and negotiate the surplus with production before exporting.',
          )}{' '}
          ({tooLong.join(', ')})
        </Notice>
      )}
      <InlineErrorMessage
        message={hasFailed ? t('timeTracking.export.failed', 'The PDF was not made. Try again.') : ''}
      />
      <div className="timesheet-export">
        <div className="paper" aria-busy={!pdfDocument}>
          {pdfDocument ? <PdfPages pdfDocument={pdfDocument} /> : !hasFailed && <Spinner />}
        </div>
        <div className="choices">
          <Segmented
            label={t('timeTracking.export.period', 'Period')}
            value={period}
            onChange={setPeriod}
            segments={[
              { value: 'week', label: t('timeTracking.export.week', 'Week') },
              { value: 'month', label: t('timeTracking.export.month', 'Month') },
            ]}
          />
          {!isMonth && (
            <Select
              label={t('timeTracking.export.week', 'Week')}
              value={week}
              onChange={setWeek}
              options={weeks.map((monday) => ({
                value: monday,
                label: `${weekNumber(monday)}, ${formats.shortWeek(monday)}`,
              }))}
            />
          )}
          <div className="switches">
            {switches.map(([key, label, hint]) => (
              <ToggleSwitch
                key={key}
                checked={options[key]}
                onChange={() => setOption(key, !options[key])}
                aria-label={label}
                label={
                  <>
                    {label}
                    {hint && <small className="muted block">{hint}</small>}
                  </>
                }
              />
            ))}
          </div>
        </div>
      </div>
    </Dialog>
  )
}
