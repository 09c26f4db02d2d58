import { readDayPlan } from '@/core/preproduction'
import { datesOf, factsOfPaper, isOutdated } from '@/data/call-sheets'
import { toIsoDay } from '@/shared/utils/dates'
import type { Project } from '@/types'

/** Published call sheets of days to come that the crew still reads as they were before a change. */
export function outdatedSheets(project: Project): { id: string; title: string }[] {
  const plan = readDayPlan()
  const today = toIsoDay()
  return (project.callSheets ?? [])
    .filter(
      (sheet) =>
        sheet.published &&
        (datesOf(sheet).at(-1) ?? '') >= today &&
        isOutdated(sheet, factsOfPaper(project, sheet, plan)),
    )
    .map(({ id, title = '' }) => ({ id, title }))
}
