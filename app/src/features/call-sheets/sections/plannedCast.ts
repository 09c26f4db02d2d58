import { datesOf, snapshotOf, withDayNotes } from '@/data/call-sheets'
import type { CallSheet } from '@/data/records/project-sections/callSheets'
import type { SectionProps } from './sectionProps'

/** Whom the shot list needs on the days of a sheet, as the paper has it. */
export function plannedCast(
  { project, liveData }: Pick<SectionProps, 'project' | 'liveData'>,
  sheet: CallSheet,
) {
  const dates = datesOf(sheet)
  const members = dates.flatMap((date) => {
    const cast = snapshotOf(sheet, date)?.cast ?? []
    // The paper gives each of several days its own notes.
    return dates.length > 1
      ? cast
      : withDayNotes(cast, liveData.dayPlan.getRequiredCastForDate(project, date))
  })
  return [...new Map(members.map((member) => [member.id, member])).values()]
}
