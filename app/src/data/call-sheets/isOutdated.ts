import type { CallSheet } from '@/data/records/project-sections/callSheets'
import type { Project } from '@/types'
import type { DayPlan } from './dayPlan'
import { datesOf } from './sheetValues'
import { stopOfDay } from './snapshotBuilder'

/**
 * When, where and what is shot. The paper takes it from the project as it is now, so it changes without a word on the
 * sheet.
 */
export const factsOfPaper = (project: Project, sheet: CallSheet, dayPlan: DayPlan): string =>
  JSON.stringify(
    datesOf(sheet).map((date) => {
      const stop = stopOfDay(project, date)
      const scenes = dayPlan.getScenesForDate(project, date)
      return [
        ...[date, stop?.id ?? project.location, stop?.hospital],
        ...scenes.map(({ sceneNumber, span }) => [sceneNumber, span?.from]),
      ]
    }),
  )

/** Whether the crew reads another sheet than this one. `facts` are those of its paper now, where somebody asks for them. */
export const isOutdated = ({ published, changedAt = '' }: CallSheet, facts = published?.facts): boolean =>
  Boolean(published && (changedAt > published.at || (published.facts ?? facts) !== facts))
