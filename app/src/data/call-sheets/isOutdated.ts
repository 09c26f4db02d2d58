import type { CallSheet, CallSheetSnapshot } from '@/data/records/project-sections/callSheets'
import { stableId } from '@/shared/utils/stableId'
import { stableStringify } from '@/shared/utils/stableStringify'
import type { Project } from '@/types'
import type { DayPlan } from './dayPlan'
import { nextDaysOf } from './nextDays'
import { datesOf, namedDocuments, writtenCall } from './sheetValues'
import { stopOfDay } from './snapshotBuilder'

/**
 * When, where and what is shot. The paper takes it from the project as it is now, so it changes without a word on the
 * sheet.
 */
export const factsOfPaper = (project: Project, sheet: CallSheet, dayPlan: DayPlan): string =>
  JSON.stringify([
    ...datesOf(sheet).map((date) => {
      const stop = stopOfDay(project, date)
      const scenes = dayPlan.getScenesForDate(project, date)
      return [
        date,
        stop?.id ?? project.location,
        stop?.hospital,
        // A place is named only where it is another one: what older versions have published stays as it was.
        ...scenes.map(({ sceneNumber, span, placeId }) => [
          sceneNumber,
          span?.from,
          ...(placeId && placeId !== stop?.id ? [placeId] : []),
        ]),
      ]
    }),
    ...namedDocuments(project, sheet),
  ])

/** What the paper takes from the plan besides; apart, since older versions compare the other facts with their own. */
export const factsAhead = (project: Project, sheet: CallSheet, dayPlan: DayPlan): string =>
  JSON.stringify([
    nextDaysOf(project, sheet, dayPlan),
    datesOf(sheet).map((date) =>
      dayPlan.getRequiredCastForDate(project, date).flatMap(({ id, note }) => (note ? [[id, note]] : [])),
    ),
  ])

/** Records are frozen, and lists ask for each of theirs whenever anything changes. */
const known = new WeakMap<CallSheet, string>()

/** What a copy says. Its time says nothing, and one without a call has that which the sheet was given before. */
const saidBy = (sheet: CallSheet, { snapshotAt, callTime, ...copy }: CallSheetSnapshot) => ({
  ...copy,
  callTime: callTime || writtenCall(sheet),
})

function readContent(sheet: CallSheet): string {
  // Documents are facts of the project, as far as the paper names them.
  const { published, changedAt, autoSync, documentIds, snapshot, daySnapshots = {}, ...written } = sheet
  const later = Object.fromEntries(
    Object.entries(daySnapshots).map(([day, copy]) => [day, saidBy(sheet, copy)]),
  )
  return stableId(stableStringify([written, snapshot && saidBy(sheet, snapshot), later]) ?? '')
}

/** What stands on a sheet, in short. */
export function contentOfSheet(sheet: CallSheet): string {
  const content = known.get(sheet) ?? readContent(sheet)
  known.set(sheet, content)
  return content
}

/**
 * Whether the crew reads another sheet than this one. An edit that comes late, from a device without a network, can be
 * older than a paper that lacks it. `facts` are those of the paper now, where somebody asks for them.
 */
export function isOutdated(
  sheet: CallSheet,
  facts = sheet.published?.facts,
  ahead = sheet.published?.ahead,
): boolean {
  const { published, changedAt = '' } = sheet
  if (!published) return false
  const isOther = published.content !== undefined && published.content !== contentOfSheet(sheet)
  return (
    isOther ||
    changedAt > published.at ||
    (published.facts ?? facts) !== facts ||
    (published.ahead ?? ahead) !== ahead
  )
}
