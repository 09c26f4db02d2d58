/*
 * Turns time entries into delimited text, one row for each entry in the order given, below a
 * translated header and, where there is a project, a line with its name. The locale decides the
 * separator and how the hours are written.
 */
import { roundMoney } from '@common/money'
import type { TimeEntry } from '@/data/records/timeEntries'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import type { Translate } from '@/i18n'
import { spreadsheetForm } from '@/shared/utils/io/buildCsv'
import { csvEscapeCell } from '@/shared/utils/security/csvEscape'
import { collectBreaks } from './calculator/breaks'
import { isComputed } from './calculator/types'

/**
 * A noted pause of 0 counts as noted; only where it is null or undefined are the breaks added up,
 * so 30 and 15 minutes give 45.
 */
const pauseOf = (entry: TimeEntry): number =>
  isComputed(entry)
    ? entry.breakMinutes
    : (entry.pauseMinutes ??
      collectBreaks(entry).reduce((sum, { durationMinutes }) => sum + durationMinutes, 0))

/** The days of a timesheet for spreadsheet programs. */
export function buildTimesheetCsv(
  entries: readonly TimeEntry[],
  project: TimesheetProject | null | undefined,
  t: Translate,
  locale?: string,
): string {
  const { separator, figure } = spreadsheetForm(locale)
  const header = [
    t('timeTracking.export.date', 'Date') || 'Date',
    t('timeTracking.export.start', 'Start') || 'Start',
    t('timeTracking.export.end', 'End') || 'End',
    t('timeTracking.export.pause', 'Pause (min)') || 'Pause (min)',
    t('timeTracking.export.totalHours', 'Total Hours') || 'Total Hours',
    t('timeTracking.export.overtime', 'Overtime Hours') || 'Overtime Hours',
    t('timeTracking.export.notes', 'Notes') || 'Notes',
  ]
  const rows = entries.map((entry) => [
    entry.date,
    entry.callTime ?? '',
    entry.wrapTime ?? '',
    pauseOf(entry),
    figure(roundMoney(entry.netHours ?? 0).toFixed(2)),
    figure(roundMoney(entry.overtimeHours ?? 0).toFixed(2)),
    entry.notes ?? '',
  ])
  // Escaping and joining must use the same separator, or a cell that contains it could split into
  // two.
  const lines = [header, ...rows].map((row) =>
    row.map((cell) => csvEscapeCell(cell, { separator })).join(separator),
  )
  // This goes in last to stand above the header, which is then the second line.
  if (project) lines.unshift(`# ${csvEscapeCell(project.name || 'Timesheet')}`)
  return lines.join('\n')
}
