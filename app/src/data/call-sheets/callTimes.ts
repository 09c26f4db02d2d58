import { readTime, timeText } from '@common/wallTime'
import { usualCallTime } from '@/data/preproduction/schedule'
import { listShootingDays } from '@/data/projects'
import type { CallSheet, DepartmentCall } from '@/data/records/project-sections/callSheets'
import type { Translate } from '@/i18n'
import { nowIso } from '@/shared/utils/plain'
import type { Project } from '@/types'
import type { SheetCall } from './callSheetDay'
import type { DayPlan } from './dayPlan'
import { craftOf, departmentLabel, departmentNamed } from './departments'
import { datesOf, departmentLineOf, effectiveSchedule, snapshotOf, writtenCall } from './sheetValues'

/** The first sheet of a day speaks for it; others are for people who come at another time. */
const mainSheetOf = ({ callSheets }: Pick<Project, 'callSheets'>, date: string): CallSheet | undefined =>
  callSheets?.find((sheet) => datesOf(sheet).includes(date))

const isMainSheet = (project: Project, sheet: CallSheet): boolean =>
  datesOf(sheet).every((date) => mainSheetOf(project, date) === sheet)

/** A further sheet called its own people, and speaks for the day since the first one is gone. */
const ownCallOf = (project: Project, sheet: CallSheet | undefined): string | undefined =>
  sheet?.overrides?.callTime && isMainSheet(project, sheet) ? sheet.overrides.callTime : undefined

const numberOf = (project: Project, date: string) => listShootingDays(project).indexOf(date) + 1

/** A sheet of an older version: its time was the day's, and is until somebody sets a new one. */
const isFromBefore = (sheet: CallSheet, date: string): boolean =>
  snapshotOf(sheet, date)?.callTime === undefined && Boolean(writtenCall(sheet))

/**
 * When a day ("YYYY-MM-DD") begins, for everybody who asks; empty where nobody has said it. The schedule knows it, and
 * of a day that is none of its own the call sheet.
 */
export function callTimeOn(project: Project, date: string, number = numberOf(project, date)): string {
  const { dayCallTimes, crewCallTime } = project.settings ?? {}
  const sheet = mainSheetOf(project, date)
  const own = ownCallOf(project, sheet)
  if (own) return own.trim()
  const written = (sheet && (snapshotOf(sheet, date)?.callTime || writtenCall(sheet))) ?? ''
  if (!number || (sheet && isFromBefore(sheet, date))) return written.trim()
  return dayCallTimes?.[number] || crewCallTime || written.trim()
}

/**
 * The call from which the schedule counts the scenes of a day, where that is not the sheet's own: whoever comes later by a
 * further sheet finds each scene at the same time.
 */
export function callOfOtherSheet(project: Project, sheet: CallSheet, date: string): string {
  const main = mainSheetOf(project, date)
  return main && main.id !== sheet.id ? callTimeOn(project, date) : ''
}

/** The tab of the project with the call sheet of a day, or with all of them where the day has none. */
export function callSheetTab(project: Project, date: string): string {
  const sheet = mainSheetOf(project, date)
  return sheet ? `call-sheets&sheet=${encodeURIComponent(sheet.id)}` : 'call-sheets'
}

/** When a day ends by its call sheet, as it stands there; empty where nobody has said it. */
export const wrapTimeOn = (project: Project, date: string): string =>
  mainSheetOf(project, date)?.schedule?.wrap?.trim() ?? ''

/** The line of a sheet for a department as the schedule names it, such as "sound". */
export function lineNamed(sheet: CallSheet, name: string): DepartmentCall | undefined {
  const department = departmentNamed(name)
  return department ? departmentLineOf(sheet, name, department) : undefined
}

/**
 * The line that settles when a department begins. One for grips alone doesn't: they may build first, and the light comes
 * with them only as long as nothing else calls it.
 */
function settlingLineOf(sheet: CallSheet, name: string): DepartmentCall | undefined {
  const line = lineNamed(sheet, name)
  return craftOf(line?.label) === 'grip' ? undefined : line
}

/**
 * The sheet with a line for each department that the first shot of a day needs before the call. What somebody wrote for it
 * counts, and those who come by a further sheet come later.
 */
export function withEarlyCalls(
  sheet: CallSheet,
  project: Project,
  date: string,
  dayPlan: DayPlan,
): CallSheet {
  const { crewCall } = effectiveSchedule(sheet, date)
  const early = callOfOtherSheet(project, sheet, date)
    ? []
    : dayPlan.getEarlyCalls(project, date, crewCall).filter(([name]) => !settlingLineOf(sheet, name))
  if (!early.length) return sheet
  let lines: SheetCall[] = sheet.schedule?.departmentCallTimes ?? []
  for (const [department, callTime] of early) {
    const isMeant = ({ label }: SheetCall) =>
      departmentNamed(label) === department && craftOf(label) !== 'grip'
    // Templates bring lines that have no time yet.
    lines = lines.some(isMeant)
      ? lines.map((line) => (isMeant(line) ? { ...line, callTime } : line))
      : [...lines, { id: department, label: department, department, callTime }]
  }
  return { ...sheet, schedule: { ...sheet.schedule, departmentCallTimes: lines } }
}

/** What a line among others is called. One that calls the light beside one for grips doesn't call them, too. */
export function callLabel(
  { label = '', department }: SheetCall,
  all: readonly SheetCall[],
  t: Translate,
): string {
  if (!department) return label
  const isLightAlone = department === 'light' && all.some((other) => craftOf(other.label) === 'grip')
  return isLightAlone ? t('callSheet.times.light', 'Light') : departmentLabel(department, t)
}

/**
 * When the call sheet of a day calls a department, such as "sound"; empty where it says nothing of it. `early` is the call
 * before that of everybody which the schedule has for it.
 */
export function departmentCallOn(project: Project, date: string, name: string, early = ''): string {
  const sheet = mainSheetOf(project, date)
  const line = sheet && (early ? settlingLineOf : lineNamed)(sheet, name)
  return line?.callTime || early
}

/** Moves times as far as another one was moved. */
export function movedAlong(from: string | undefined, to: string | undefined) {
  const before = readTime(from)
  const now = readTime(to)
  const shift = before === null || now === null ? 0 : now - before
  return (text: string | undefined) => {
    const time = readTime(text)
    return time === null || !shift ? text : timeText(time + shift, { clock: true })
  }
}

const timesOfRows: ReadonlySet<string> = new Set([
  'callTime',
  'wrapTime',
  'pickupTime',
  'makeUpTime',
  'onSetTime',
  'departureTime',
  'arrivalTime',
])

/**
 * A sheet whose day begins at another time than before: everything on it stays as far from the call, or a night that becomes
 * a day would have its lunch in the evening and call people after the wrap.
 */
export function withTimesAlong(sheet: CallSheet, before: string): CallSheet {
  const { crewCall } = effectiveSchedule(sheet)
  if (!before || !crewCall || before === crewCall) return sheet
  const move = movedAlong(before, crewCall)
  const moveRow = <Row extends object>(row: Row): Row => {
    const times = Object.entries(row).filter(([name, time]) => time && timesOfRows.has(name))
    return { ...row, ...Object.fromEntries(times.map(([name, time]) => [name, move(time)])) }
  }
  const { schedule, overrides, cast, extras, driveSchedule } = sheet
  const people = Object.entries(overrides?.crew ?? {}).map(([id, person]) => [id, moveRow(person)])
  return {
    ...sheet,
    schedule: {
      ...schedule,
      ...(schedule?.lunch && { lunch: move(schedule.lunch) }),
      ...(schedule?.wrap && { wrap: move(schedule.wrap) }),
      ...(schedule?.departmentCallTimes && {
        departmentCallTimes: schedule.departmentCallTimes.map(moveRow),
      }),
    },
    ...(people.length && { overrides: { ...overrides, crew: Object.fromEntries(people) } }),
    ...(cast && { cast: cast.map(moveRow) }),
    ...(extras && { extras: extras.map(moveRow) }),
    ...(driveSchedule && { driveSchedule: driveSchedule.map(moveRow) }),
  }
}

/** When departments begin that have a usual time in the schedule: as long before the call of a day as on others. */
export function usualDepartmentCalls(
  { settings }: Pick<Project, 'settings'>,
  crewCall: string,
): [department: string, time: string][] {
  const moved = movedAlong(settings?.crewCallTime || usualCallTime, crewCall)
  return Object.entries(settings?.otherDeptCallTimes ?? {}).map(([name, time]) => [name, moved(time) ?? ''])
}

const withSnapshotCall = (sheet: CallSheet, date: string, callTime: string): CallSheet => {
  const snapshot = snapshotOf(sheet, date)
  if (!snapshot) return sheet
  const next = { ...snapshot, callTime }
  return date === datesOf(sheet)[0]
    ? { ...sheet, snapshot: next }
    : { ...sheet, daySnapshots: { ...sheet.daySnapshots, [date]: next } }
}

const withWrittenCall = (sheet: CallSheet, callTime: string): CallSheet => ({
  ...sheet,
  header: { ...sheet.header, callTime },
  schedule: { ...sheet.schedule, crewCall: callTime },
  ...(sheet.overrides && { overrides: { ...sheet.overrides, callTime: undefined } }),
})

const withDayTimes = (project: Project, times: readonly [day: number, time: string][]): Project => ({
  ...project,
  settings: {
    ...project.settings,
    dayCallTimes: { ...project.settings?.dayCallTimes, ...Object.fromEntries(times) },
  },
})

/** Sets in the schedule when a shooting day begins. Its call sheet keeps what it says, and offers to take the new time. */
export function withCallOfDay(project: Project, number: number, time: string): Project {
  const date = listShootingDays(project)[number - 1] ?? ''
  const sheet = mainSheetOf(project, date)
  const own = ownCallOf(project, sheet)
  if (sheet && own) return withCallOfDay(withCallOnSheet(project, sheet.id, own), number, time)
  const next = withDayTimes(project, [[number, time]])
  if (!sheet || !isFromBefore(sheet, date)) return next
  const kept = snapshotOf(sheet, date)
    ? withSnapshotCall(sheet, date, writtenCall(sheet))
    : withWrittenCall(sheet, time)
  return { ...next, callSheets: next.callSheets?.map((other) => (other.id === sheet.id ? kept : other)) }
}

/** Sets on a sheet when its days begin: those of the schedule too, unless another sheet speaks for them. */
export function withCallOnSheet(project: Project, sheetId: string, time: string): Project {
  const sheet = project.callSheets?.find(({ id }) => id === sheetId)
  if (!sheet) return project
  const dates = datesOf(sheet)
  const isMain = isMainSheet(project, sheet)
  const next: CallSheet = isMain
    ? dates.reduce((current, date) => withSnapshotCall(current, date, time), withWrittenCall(sheet, time))
    : { ...sheet, overrides: { ...sheet.overrides, callTime: time } }
  const numbers = isMain ? dates.map((date) => numberOf(project, date)).filter(Boolean) : []
  const planned = numbers.map((number): [number, string] => [number, time])
  return {
    ...(planned.length ? withDayTimes(project, planned) : project),
    callSheets: project.callSheets?.map((other) =>
      other === sheet ? { ...next, changedAt: nowIso() } : other,
    ),
  }
}

const plannedCall = (project: Project, date: string, sheet?: CallSheet): string =>
  project.settings?.dayCallTimes?.[numberOf(project, date)] || (sheet ? writtenCall(sheet) : '')

/**
 * Whoever decides between two calls of a day has set one. Nobody is asked about the copy on its sheet: it follows, unless it
 * already said something else than the schedule.
 */
export function withDecidedCalls(before: Project, after: Project): Project {
  const callSheets = after.callSheets?.map((sheet) => {
    const earlier = before.callSheets?.find(({ id }) => id === sheet.id)
    return datesOf(sheet).reduce((current, date) => {
      const old = plannedCall(before, date, earlier)
      const next = plannedCall(after, date, sheet)
      const follows = next !== old && snapshotOf(sheet, date)?.callTime === old
      return follows ? withSnapshotCall(current, date, next) : current
    }, sheet)
  })
  return callSheets ? { ...after, callSheets } : after
}
