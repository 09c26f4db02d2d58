/*
 * Edits the crew call, lunch, wrap and the department calls of one sheet, and reports which
 * earlier calls the schedule adds. The crew call is written with updateProject and
 * withCallOnSheet, as a change to the whole project; the other times go through the sheet. Length
 * of day and early calls are worked out on each render and not stored.
 */
import { minutesBetween, readTime } from '@common/wallTime'
import { updateProject } from '@/core/projects'
import { callLabel, effectiveSchedule, withCallOnSheet, withEarlyCalls } from '@/data/call-sheets'
import type { DepartmentCall } from '@/data/records/project-sections/callSheets'
import { useTranslation } from '@/i18n'
import { TimeInput } from '@/shared/components'
import { type RowField, RowsEditor } from '../builder/RowsEditor'
import { type SectionProps, textsOf } from './sectionProps'
import './TimesSection.css'

/** When everybody has to be there, eats and goes home, and who comes earlier. */
export function TimesSection(props: SectionProps) {
  const { t, locale } = useTranslation()
  const { project, sheet, date, editSheet, liveData } = props
  const schedule = textsOf(props, 'schedule')
  // The effective call is shown and not the sheet's own entry, so the length below starts from the
  // same time the user sees in the field.
  const call = effectiveSchedule(sheet).crewCall
  const from = readTime(call)
  // Read with nextDay because a shoot may wrap after midnight.
  const to = readTime(sheet.schedule?.wrap, { nextDay: true })
  // Empty unless both times can be read. From 08:00 to 18:30 are 630 minutes, which gives 10.5
  // and, in an English locale, "10.5 h".
  const length =
    from === null || to === null
      ? ''
      : `${(minutesBetween(from, to) / 60).toLocaleString(locale, { maximumFractionDigits: 1 })} h`
  // The department calls as they stand once those from the schedule are added. This is a computed
  // view; the editor below gets the sheet's own rows, so the added ones can't be edited by
  // accident.
  const planned = withEarlyCalls(sheet, project, date, liveData.dayPlan).schedule?.departmentCallTimes ?? []
  // What remains are the lines the sheet doesn't hold itself. The test with includes compares
  // objects, not contents, so it relies on withEarlyCalls passing the sheet's own lines through
  // uncopied. Labels are made with the full planned list at hand, not just the early lines.
  const early = planned
    .filter((line) => !sheet.schedule?.departmentCallTimes?.includes(line))
    .map((line) => [callLabel(line, planned, t), line.callTime].join(' '))
  // Pickup and call are of the kind time and share one width, so the two columns line up.
  const fields: RowField<DepartmentCall>[] = [
    { name: 'label', label: t('callSheet.times.department', 'Department') },
    { name: 'pickupTime', label: t('callSheet.times.pickup', 'Pickup'), kind: 'time', width: '72px' },
    { name: 'callTime', label: t('callSheet.times.call', 'Call'), kind: 'time', width: '72px' },
  ]
  return (
    <>
      <div className="sheet-times">
        <TimeInput
          label={t('callSheet.times.crewCall', 'Crew call')}
          value={call}
          onChange={(next) =>
            updateProject(project.id, (current) => withCallOnSheet(current, sheet.id, next), {
              actionDescription: t('callSheet.steps.edited', 'Edit call sheet'),
              historyKey: `call-sheet:${sheet.id}:crewCall`,
            })
          }
        />
        <TimeInput label={t('callSheet.times.lunch', 'Lunch')} {...schedule('lunch')} />
        <TimeInput label={t('callSheet.times.wrap', 'Wrap')} labelEnd={length} {...schedule('wrap')} />
      </div>
      <RowsEditor
        rows={sheet.schedule?.departmentCallTimes}
        fields={fields}
        addLabel={t('callSheet.times.add', 'Add department')}
        onChange={(change, field) =>
          editSheet(
            (current) => ({
              ...current,
              schedule: {
                ...current.schedule,
                departmentCallTimes: change(current.schedule?.departmentCallTimes ?? []),
              },
            }),
            { field },
          )
        }
      />
      {early.length > 0 && (
        <p className="muted">
          {t('callSheet.times.early', 'From the schedule: {calls}', { calls: early.join(', ') })}
        </p>
      )}
    </>
  )
}
