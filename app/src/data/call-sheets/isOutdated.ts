import type { CallSheet, CallSheetSnapshot } from '@/data/records/project-sections/callSheets'
import { stableId } from '@/shared/utils/stableId'
import { stableStringify } from '@/shared/utils/stableStringify'
import type { Project } from '@/types'
import { callOfOtherSheet } from './callTimes'
import type { DayPlan } from './dayPlan'
import { nextDaysOf } from './nextDays'
import { datesOf, isSectionOn, namedDocuments, writtenCall } from './sheetValues'
import { stopOfDay } from './snapshotBuilder'

/** When, where and what is shot. */
const factsOfDays = (project: Project, sheet: CallSheet, dayPlan: DayPlan): string =>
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

/** The days of a paper as it was published. Documents stand behind them, by their names alone. */
export const daysOfPaper = ({ facts = '[]' }: NonNullable<CallSheet['published']>): string[] =>
  (JSON.parse(facts || '[]') as (string | [date: string])[]).flatMap((fact) =>
    Array.isArray(fact) ? [fact[0]] : [],
  )

/** What the paper says of the days to come, and of its cast. */
const factsAhead = (project: Project, sheet: CallSheet, dayPlan: DayPlan): string =>
  JSON.stringify([
    nextDaysOf(project, sheet, dayPlan),
    datesOf(sheet).map((date) =>
      dayPlan.getRequiredCastForDate(project, date).flatMap(({ id, note }) => (note ? [[id, note]] : [])),
    ),
  ])

/** What each scene is, and needs: a new version of the script may write another set or role into it. */
const factsOfScenes = (project: Project, sheet: CallSheet, dayPlan: DayPlan): string =>
  isSectionOn(sheet, 'scenes')
    ? stableId(
        stableStringify(
          datesOf(sheet).map((date) => [
            callOfOtherSheet(project, sheet, date),
            ...dayPlan
              .getScenesForDate(project, date)
              .map(({ heading, castNames, breakdown, span }) => [heading, castNames, breakdown, span?.to]),
          ]),
        ) ?? '',
      )
    : ''

/**
 * What the paper takes from the project as it is now, so that it changes without a word on the sheet. Each part stands apart:
 * older versions compare those that they know with their own.
 */
export type PaperFacts = Required<Pick<NonNullable<CallSheet['published']>, 'facts' | 'ahead' | 'scenes'>>

export const factsOfPaper = (project: Project, sheet: CallSheet, dayPlan: DayPlan): PaperFacts => ({
  facts: factsOfDays(project, sheet, dayPlan),
  ahead: factsAhead(project, sheet, dayPlan),
  scenes: factsOfScenes(project, sheet, dayPlan),
})

/** Records are frozen, and lists ask for each of theirs whenever anything changes. */
const known = new WeakMap<CallSheet, string>()

/** What a copy says. Its time says nothing, and one without a call has that which the sheet was given before. */
const saidBy = (sheet: CallSheet, { snapshotAt, callTime, ...copy }: CallSheetSnapshot) => ({
  ...copy,
  callTime: callTime || writtenCall(sheet),
})

function readContent(sheet: CallSheet): string {
  // Documents are facts of the project, as far as the paper names them.
  const {
    published,
    _withdrawn,
    changedAt,
    autoSync,
    documentIds,
    snapshot,
    daySnapshots = {},
    ...written
  } = sheet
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
 * older than a paper that lacks it. `now` are the facts of the paper now, where somebody asks for them.
 */
export function isOutdated(sheet: CallSheet, now: Partial<PaperFacts> = {}): boolean {
  const { published, changedAt = '' } = sheet
  if (!published) return false
  const isOther = published.content !== undefined && published.content !== contentOfSheet(sheet)
  const hasOtherFacts = (['facts', 'ahead', 'scenes'] as const).some(
    (part) => (now[part] ?? published[part]) !== (published[part] ?? now[part]),
  )
  return isOther || changedAt > published.at || hasOtherFacts
}
