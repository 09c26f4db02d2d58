import { groupBy } from '@common/groupBy'
import { dayNumber } from '@common/wallTime'
import type { Agreement } from '@/data/records/customAgreements'
import type { TimeEntry } from '@/data/records/timeEntries'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { weekOf } from '@/shared/utils/calendarDays'
import { isEqual } from '@/shared/utils/difference'
import { resolveAgreement } from '../agreementRegistry'
import { holidaysOfSheet } from '../sheetHolidays'
import { calculateWeek, type Holidays, isWorked } from './calculateWeek'
import { lumpSumOf, shareLumpSum } from './lumpSum'
import { withSettledPrice } from './settledDays'
import type { ComputedEntry } from './types'

interface ComputeOptions {
  /** The holidays; without them each engagement has those of its own region. */
  holidays?: Holidays
}

const mondays = new Map<string, number>()

/** The Monday before a day; NaN for no day. Reading the same thousands of dates at each edit would take longest. */
function mondayBefore(date: string): number {
  const monday = mondays.get(date) ?? weekOf(dayNumber(date))
  mondays.set(date, monday)
  return monday
}

interface KnownWeek {
  entries: readonly TimeEntry[]
  previous: TimeEntry | null
  computed: ComputedEntry[]
}

interface KnownProject {
  entries: readonly TimeEntry[]
  agreement: Agreement
  holidays: Holidays
  weeks: Map<number, KnownWeek>
  computed: ComputedEntry[]
}

/** What was computed before: of thousands of days only the week of the edited one is computed anew. */
const known = new WeakMap<TimesheetProject, KnownProject>()

const areSame = (some: readonly unknown[], others: readonly unknown[]) =>
  some === others || (some.length === others.length && some.every((entry, index) => entry === others[index]))

/** Days that come out the same stay the same objects, so that what shows them is not drawn again. */
const keepEqual = (last: ComputedEntry | undefined, next: ComputedEntry) =>
  last && isEqual(last, next) ? last : next

/** The agreements that people write for themselves are read anew at each load, but their objects stay until then. */
const resolved = new WeakMap<TimesheetProject, Agreement>()

function agreementOf(project: TimesheetProject, customAgreements: readonly Agreement[]): Agreement | null {
  const agreement = resolveAgreement(project, customAgreements)
  if (agreement?.id !== '__none__') return agreement
  const before = resolved.get(project)
  if (before) return before
  resolved.set(project, agreement)
  return agreement
}

function computeProject(
  project: TimesheetProject,
  entries: readonly TimeEntry[],
  agreement: Agreement,
  holidays: Holidays,
): ComputedEntry[] {
  const before = known.get(project)
  const hasSameRules = before?.agreement === agreement && before.holidays === holidays
  if (before && hasSameRules && areSame(before.entries, entries)) return before.computed
  const byWeek = groupBy(entries, ({ date }) => mondayBefore(date))
  const weeks = new Map<number, KnownWeek>()
  const priced = [...byWeek].flatMap(([monday, ofWeek]) => {
    const previous = lastWorked(byWeek.get(monday - 7))
    const same = hasSameRules ? before.weeks.get(monday) : undefined
    const week =
      same?.previous === previous && areSame(same.entries, ofWeek)
        ? same
        : {
            entries: ofWeek,
            previous,
            computed: calculateWeek(ofWeek, project, agreement, { holidays, previous }).map((entry, index) =>
              keepEqual(same?.computed[index], withSettledPrice(entry, project)),
            ),
          }
    weeks.set(monday, week)
    return week.computed
  })
  const computed = lumpSumOf(project)
    ? shareLumpSum(priced, project).map((entry, index) => keepEqual(before?.computed[index], entry))
    : priced
  known.set(project, { entries, agreement, holidays, weeks, computed })
  return computed
}

const lastWorked = (entries: readonly TimeEntry[] = []): TimeEntry | null =>
  entries.reduce<TimeEntry | null>(
    (last, entry) => (isWorked(entry) && (!last || entry.date > last.date) ? entry : last),
    null,
  )

interface Grouped {
  projects: readonly TimesheetProject[]
  entries: readonly TimeEntry[]
  byProject: Map<TimesheetProject, readonly TimeEntry[]>
  /** Days of no known engagement, or without a date. */
  aside: readonly TimeEntry[]
}

function groupEntries(projects: readonly TimesheetProject[], entries: readonly TimeEntry[]): Grouped {
  const byId = new Map(projects.map((project) => [project.id, project]))
  const aside: TimeEntry[] = []
  const byProject = new Map<TimesheetProject, TimeEntry[]>()
  for (const entry of entries) {
    if (entry.deleted) continue
    const project = byId.get(entry.timesheetProjectId)
    if (!project || Number.isNaN(mondayBefore(entry.date))) {
      aside.push(entry)
      continue
    }
    const group = byProject.get(project)
    if (group) group.push(entry)
    else byProject.set(project, [entry])
  }
  return { projects, entries, byProject, aside }
}

let grouped: Grouped | null = null

/** The groups as they were, with the one day that was typed in since; null where more has changed. */
function regroup(projects: readonly TimesheetProject[], entries: readonly TimeEntry[]): Grouped | null {
  if (grouped?.projects !== projects || grouped.entries.length !== entries.length) return null
  const { entries: known, byProject } = grouped
  const place = entries.findIndex((entry, index) => entry !== known[index])
  const before = known[place]
  const after = entries[place]
  if (!before || !after) return grouped
  const isSameDay =
    before.timesheetProjectId === after.timesheetProjectId &&
    before.date === after.date &&
    !before.deleted &&
    !after.deleted
  if (!isSameDay || entries.findLastIndex((entry, index) => entry !== known[index]) !== place) return null
  const project = projects.find(({ id }) => id === after.timesheetProjectId)
  const group = project && byProject.get(project)
  const index = group?.indexOf(before) ?? -1
  if (!project || !group || index < 0) return null
  return { ...grouped, entries, byProject: new Map(byProject).set(project, group.with(index, after)) }
}

/**
 * All days with their hours and pay, by the rules of the engagement that each belongs to. Days that nobody can price,
 * because their engagement, its agreement or their date is missing, stay as they are. Records must not be changed in
 * place: what is the same object is taken to be the same day.
 */
export function computeProjectEntries(
  timesheetProjects: readonly TimesheetProject[] = [],
  timeEntries: readonly TimeEntry[] = [],
  customAgreements: readonly Agreement[] = [],
  { holidays }: ComputeOptions = {},
): (TimeEntry | ComputedEntry)[] {
  if (!timesheetProjects.length || !timeEntries.length) return []
  grouped = regroup(timesheetProjects, timeEntries) ?? groupEntries(timesheetProjects, timeEntries)
  const { byProject, aside } = grouped
  const computed = [...byProject].map(([project, entries]): readonly (TimeEntry | ComputedEntry)[] => {
    const agreement = agreementOf(project, customAgreements)
    if (!agreement) return entries
    return computeProject(project, entries, agreement, holidays ?? holidaysOfSheet(project))
  })
  const none: (TimeEntry | ComputedEntry)[] = []
  return none.concat(...computed, aside)
}
