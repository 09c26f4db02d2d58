import { dayNumber, toDay } from '@common/wallTime'
import { usualCallTime } from '@/data/preproduction/schedule'
import { findShootDay, letterOf, listShootingDays } from '@/data/projects'
import type { CallSheetTemplate } from '@/data/records/preference-sections/callSheetTemplates'
import type { CallSheet } from '@/data/records/project-sections/callSheets'
import type { Translate } from '@/i18n'
import { compareTexts } from '@/shared/utils/compareTexts'
import { generateId } from '@/shared/utils/generateId'
import { sharedId, stableId } from '@/shared/utils/stableId'
import type { Project } from '@/types'
import { callTimeOn, lineNamed, movedAlong, usualDepartmentCalls } from './callTimes'
import { isRowOf, type Role } from './castOfSheet'
import { craftOf, type Department, departmentNamed } from './departments'
import { laidOutBy } from './sheetTemplates'
import { datesOf, effectiveSchedule } from './sheetValues'
import { siteOfDay } from './snapshotBuilder'
import { withoutPlaceOfOldDay } from './withPlaceOfDay'

/**
 * The first shooting day from today on that has no sheet yet; else the next one. Where no day is planned it is tomorrow, or
 * the first day after it without a sheet: a sheet is written on the day before.
 */
export function nextSheetDate(project: Project, today: string): string {
  const taken = new Set((project.callSheets ?? []).flatMap(datesOf))
  const coming = listShootingDays(project).filter((day) => day >= today)
  const planned = coming.find((day) => !taken.has(day)) ?? coming[0]
  if (planned) return planned
  let day = dayNumber(today) + 1
  while (taken.has(toDay(day))) day += 1
  return toDay(day)
}

/**
 * The sheet from which a new one takes what stays the same: that of the last day before. Of several for that day the
 * first: others are for people who come at another time.
 */
function previousSheet({ callSheets = [] }: Project, date: string): CallSheet | undefined {
  const dayOf = (sheet: CallSheet) => datesOf(sheet)[0] ?? ''
  const days = callSheets.map(dayOf).sort()
  const last = days.findLast((day) => day <= date) ?? days[0]
  return callSheets.find((sheet) => dayOf(sheet) === last)
}

/** The times of the last sheet, as far from the new call as they were from the old one. */
function shiftedSchedule(last: CallSheet | undefined, crewCall: string): CallSheet['schedule'] {
  const moved = movedAlong(last && effectiveSchedule(last).crewCall, crewCall)
  return {
    crewCall,
    lunch: moved(last?.schedule?.lunch),
    wrap: moved(last?.schedule?.wrap),
    departmentCallTimes: (last?.schedule?.departmentCallTimes ?? []).map((row) => ({
      ...row,
      pickupTime: moved(row.pickupTime),
      callTime: moved(row.callTime),
      id: generateId(),
    })),
  }
}

/** Gives a sheet that is being made the usual times of the schedule. They count before those of the last one, as its call does. */
function callAsUsual(sheet: CallSheet, project: Project, crewCall: string, labels: NewSheet) {
  for (const [name, callTime] of usualDepartmentCalls(project, crewCall)) {
    if (!callTime) continue
    const line = lineNamed(sheet, name)
    const department = departmentNamed(name)
    // Make-up comes with costume where nobody says more, but its usual time is none for costume.
    const isCostume = name === 'makeup' && craftOf(line?.label) === 'costume'
    if (line && !isCostume) {
      line.pickupTime = movedAlong(line.callTime, callTime)(line.pickupTime)
      line.callTime = callTime
    } else {
      const usual = department ? labels.departmentLabelOf(department) : name
      const label = isCostume ? labels.makeUpLabel : usual
      sheet.schedule?.departmentCallTimes?.push({ id: generateId(), label, callTime })
    }
  }
}

interface NewSheet {
  language: string
  titleOf: (number: number) => string
  departmentLabelOf: (department: Department) => string
  makeUpLabel: string
  /** Whom the shot list needs that day. */
  plannedCast?: readonly Role[]
  /** When the day begins, where that is said together with the new sheet. Departments are called as long before it as usual. */
  crewCall?: string | undefined
  /** Whether scenes are planned that day: they are by the usual call where nobody has said another. */
  hasScenes?: boolean
  /** Lays the sheet out in place of the last one. */
  template?: CallSheetTemplate | undefined
}

/**
 * The numbers of the cast, as the last sheets have them. Only for roles of that day: whoever has a row on a sheet is called.
 */
function knownNumbers(
  { callSheets = [] }: Project,
  planned: NewSheet['plannedCast'] = [],
): CallSheet['cast'] {
  const rows = callSheets
    .toSorted((a, b) => compareTexts(datesOf(b)[0] ?? '', datesOf(a)[0] ?? ''))
    .flatMap(({ cast = [] }) => cast)
  return planned.flatMap((role) => {
    const number = rows.filter(isRowOf(role)).find((row) => row.number)?.number
    return number ? { id: role.id, number } : []
  })
}

/** The sheet with the numbers of roles that are needed on it and have no row there yet. */
export function withKnownNumbers(
  sheet: CallSheet,
  project: Project,
  planned: NewSheet['plannedCast'],
): CallSheet {
  const { cast = [] } = sheet
  const added = knownNumbers(
    project,
    planned?.filter((role) => !cast.some(isRowOf(role))),
  )
  return added?.length ? { ...sheet, cast: [...cast, ...added] } : sheet
}

const sheetNumber = (project: Project, date: string) => findShootDay(project, date)?.day

/** "Call Sheet 4", and "Call Sheet 4B" for a further one of that day: two papers of one name would call people at two times. */
function numberedTitle(
  number: number,
  titleOf: NewSheet['titleOf'],
  others: readonly CallSheet[] = [],
): string {
  const taken = new Set(others.map(({ title }) => title))
  const withLetter = (place: number) =>
    titleOf(number).replace(/\d+/, (day) => day + (place ? letterOf(place) : ''))
  let place = 0
  while (place < others.length && taken.has(withLetter(place))) place += 1
  return withLetter(place)
}

/**
 * A sheet that moves to another day: a title that nobody has changed goes on naming the shooting day, roles that are needed
 * there have their numbers, and the hospital of another place stays behind.
 */
export function movedToDay(
  sheet: CallSheet,
  project: Project,
  date: string,
  { titleOf, plannedCast }: Pick<NewSheet, 'titleOf' | 'plannedCast'>,
): CallSheet {
  const [before = ''] = datesOf(sheet)
  const number = sheetNumber(project, before)
  const next = sheetNumber(project, date)
  const isNumbered = next && sheet.title && [number && titleOf(number), sheet._numbered].includes(sheet.title)
  const others = project.callSheets?.filter(({ id }) => id !== sheet.id)
  const title = isNumbered ? numberedTitle(next, titleOf, others) : undefined
  return {
    ...withoutPlaceOfOldDay(withKnownNumbers(sheet, project, plannedCast), project, date),
    date,
    ...(title && { title, _numbered: title }),
  }
}

/** The title as the paper has it: one that nobody has changed is in the language of the paper. */
export function titleOnPaper({ title = '', _numbered }: CallSheet, t: Translate): string {
  const number = title === _numbered && /\d+[A-Z]*/.exec(title)?.[0]
  return number ? t('callSheet.numbered', 'Call Sheet {number}', { number }) : title.trim()
}

/**
 * The sheet with ids for its rows that every device finds: where two people begin the sheet of a day apart from each other,
 * each department is called once.
 */
const withSharedRows = ({ schedule, ...sheet }: CallSheet): CallSheet => ({
  ...sheet,
  schedule: {
    ...schedule,
    departmentCallTimes: schedule?.departmentCallTimes?.map((row, index) => ({
      ...row,
      id: stableId(`${sheet.id} ${index} ${row.label}`),
    })),
  },
})

/** A sheet for a day. What held on the last one and rarely changes overnight is there already. */
export function newCallSheet(project: Project, date: string, options: NewSheet): CallSheet {
  const { language, titleOf, hasScenes } = options
  const last = previousSheet(project, date)
  const lastDate = last && datesOf(last)[0]
  const isSamePlace = lastDate ? siteOfDay(project, lastDate) === siteOfDay(project, date) : false
  const number = sheetNumber(project, date) ?? (project.callSheets?.length ?? 0) + 1
  const title = numberedTitle(number, titleOf, project.callSheets)
  const { producedBy, directedBy } = last?.header ?? {}
  const crewCall =
    options.crewCall ||
    callTimeOn(project, date) ||
    (hasScenes && usualCallTime) ||
    (last ? effectiveSchedule(last).crewCall : '')
  const asBefore: CallSheet = {
    id: sharedId(`call sheet ${project.id} ${date}`, project.callSheets),
    title,
    _numbered: title,
    date,
    pdfLanguage: last?.pdfLanguage ?? language,
    header: { producedBy, directedBy },
    schedule: shiftedSchedule(last, crewCall),
    cast: knownNumbers(project, options.plannedCast),
    // Two people who each begin one of these parts are asked about single fields: a choice between both parts would drop one.
    notes: {},
    logistics: {},
    hotel: last?.hotel ?? {},
    catering: last?.catering ?? {},
    ...(last && {
      enabledSections: last.enabledSections,
      keyContactIds: last.keyContactIds,
      redactPersonalData: last.redactPersonalData,
      ...(isSamePlace && { logistics: last.logistics ?? {}, safetyAssessment: last.safetyAssessment }),
    }),
  }
  const sheet = options.template ? laidOutBy(asBefore, options.template) : asBefore
  callAsUsual(sheet, project, crewCall, options)
  return withSharedRows(sheet)
}

/** A second copy of a sheet, for a change that not everybody gets. */
export const copyCallSheet = (sheet: CallSheet, title: string): CallSheet => {
  const { published, _withdrawn, _addsGuests, ...rest } = structuredClone(sheet)
  return { ...rest, id: generateId(), title }
}
