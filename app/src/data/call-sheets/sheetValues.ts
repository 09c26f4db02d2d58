import { minutesBetween, readTime } from '@common/wallTime'
import type {
  CallSheet,
  CallSheetCrewRow,
  CallSheetSnapshot,
  CallSheetTechSpecs,
  DepartmentCall,
} from '@/data/records/project-sections/callSheets'
import type { Project } from '@/types'
import { craftOf, type Department, departmentNamed, departmentOf, departments } from './departments'

/** The blocks of the paper that can be left out, in its order. */
export const sheetSections = [
  'weather',
  'sketch',
  'keyContacts',
  'scenes',
  'cast',
  'departmentCallTimes',
  'breakdown',
  'extras',
  'crew',
  'driveSchedule',
  'techSpecs',
  'hotelCatering',
  'dietary',
  'equipment',
  'dayGear',
  'notes',
  'safety',
  'nextDays',
] as const
export type SheetSection = (typeof sheetSections)[number]

/** Printed only where somebody asks for it: diets are nobody's business without need, and plans for later days change. */
const onRequest: readonly SheetSection[] = ['dietary', 'nextDays']

export const isSectionOn = ({ enabledSections }: CallSheet, section: SheetSection): boolean =>
  onRequest.includes(section) ? enabledSections?.[section] === true : enabledSections?.[section] !== false

/** The days of a sheet, each once and in their order. */
export function datesOf({ isMultiDay, date, selectedDates }: CallSheet): string[] {
  const days = isMultiDay && selectedDates?.length ? selectedDates : date ? [date] : []
  return [...new Set(days.map((day) => day.slice(0, 10)))].sort()
}

export const snapshotOf = (sheet: CallSheet, date: string): CallSheetSnapshot | undefined =>
  date === datesOf(sheet)[0] ? sheet.snapshot : sheet.daySnapshots?.[date]

/**
 * The one day for which the weather on a sheet was written; empty where that is for all of its days. Older versions write
 * another text beside the mark, which then says nothing of it.
 */
export function weatherDayOf({ header }: CallSheet): string {
  const { weatherSnippet, _weatherOf = '' } = header ?? {}
  const [date = ''] = _weatherOf.split(' ', 1)
  return weatherSnippet && _weatherOf === `${date} ${weatherSnippet}` ? date : ''
}

/** What somebody wrote of the weather on these days of a sheet. It is there again when the sheet comes back to its date. */
export function weatherOn(sheet: CallSheet, days: readonly string[]): string {
  const date = weatherDayOf(sheet)
  return date && !days.includes(date) ? '' : (sheet.header?.weatherSnippet ?? '')
}

export const weatherOf = (sheet: CallSheet): string => weatherOn(sheet, datesOf(sheet))

/**
 * A forecast is that of one day, also once somebody edits it. What is typed into an empty field of a sheet for several
 * days is meant for all of them.
 */
export function withWeather(sheet: CallSheet, weatherSnippet: string, forecastOf?: string): CallSheet {
  const days = datesOf(sheet)
  const date = forecastOf || (days.length > 1 ? days.find((day) => day === weatherDayOf(sheet)) : days[0])
  return {
    ...sheet,
    header: { ...sheet.header, weatherSnippet, _weatherOf: date && `${date} ${weatherSnippet}` },
  }
}

/** What of a day is compared with the project. A sheet that calls its own people doesn't follow the call of the day. */
export const followedOf = (sheet: CallSheet, date: string): Partial<CallSheetSnapshot> | undefined => {
  const snapshot = snapshotOf(sheet, date)
  if (snapshot && sheet.overrides?.callTime) return { ...snapshot, callTime: undefined }
  const isFilled = snapshot?.callTime === '' && writtenCall(sheet)
  return isFilled ? { ...snapshot, callTime: writtenCall(sheet) } : snapshot
}

/** What somebody wrote by hand counts, also where that is nothing. */
export function effectiveTechSpecs(sheet: CallSheet, snapshot = sheet.snapshot): CallSheetTechSpecs {
  const { camera, lenses, sensorMode, codec, resolution, framerate } = {
    ...snapshot?.techSpecs,
    ...sheet.overrides?.techSpecs,
  }
  return {
    camera: camera ?? '',
    lenses: Array.isArray(lenses) ? lenses : [],
    sensorMode: sensorMode ?? '',
    codec: codec ?? '',
    resolution: resolution ?? '',
    framerate: framerate ?? '',
  }
}

/** Older versions wrote the call into one of two places; now it is the copy in the snapshot. */
export const writtenCall = ({ schedule, header }: CallSheet): string =>
  schedule?.crewCall || header?.callTime || ''

/**
 * What the paper of a sheet says of one of its days, without a choice of its first. The copy of a day that was added on one
 * device while another set the call has none: that of the sheet holds.
 */
export const effectiveSchedule = (sheet: CallSheet, date = datesOf(sheet)[0] ?? '') => ({
  crewCall: sheet.overrides?.callTime || snapshotOf(sheet, date)?.callTime || writtenCall(sheet),
  lunch: sheet.schedule?.lunch ?? '',
  wrap: sheet.schedule?.wrap ?? '',
})

export interface SheetPerson extends CallSheetCrewRow {
  note: string
}

export interface SheetDepartment {
  department: Department
  people: SheetPerson[]
}

const wordsOf = (text: string) => text.toLowerCase().match(/\p{L}{4,}/gu) ?? []

/** Whether a role begins words with all those of a label: "Kran" with "Kranoperator"; short ones stand there as they are. */
function isWithin(label: string, role: string): boolean {
  const [wanted = [], given = []] = [label, role].map(
    (text) => text.toLowerCase().match(/[\p{L}\d]+/gu) ?? [],
  )
  return (
    wanted.length > 0 &&
    wanted.every((word) =>
      given.some((other) => other === word || (word.length > 3 && other.startsWith(word))),
    )
  )
}

/** Nobody comes longer before the call of all. What is earlier belongs to the night that follows. */
const longestBefore = 8 * 60

/** Whoever loads the trucks comes before the last has left, or soon after. */
const latestAfterWrap = 2 * 60
const morning = 6 * 60

/**
 * Whether a time on a sheet belongs to the morning after its date: whoever is called at 00:30 to load out comes when the
 * evening ends, not before its day begins.
 */
export function isAfterMidnight(
  text: string | undefined,
  { crewCall, wrap }: Record<'crewCall' | 'wrap', string>,
) {
  const [time, call, end] = [text, crewCall, wrap].map((one) => readTime(one))
  if (typeof time !== 'number' || typeof call !== 'number' || typeof end !== 'number') return false
  const isSoon = minutesBetween(end, time) <= latestAfterWrap || (end < call && time <= end)
  return time < morning && call - time > longestBefore && isSoon
}

/** The first to come first, also where others begin after midnight. */
function inOrder(calls: readonly DepartmentCall[], crewCall: string): DepartmentCall[] {
  const start = (readTime(crewCall) ?? longestBefore) - longestBefore
  const order = ({ callTime }: DepartmentCall) => minutesBetween(start, readTime(callTime) ?? 0)
  return calls.toSorted((a, b) => order(a) - order(b))
}

/** The line that calls somebody's department: by the name of the role, else by that of the department. */
export function departmentLineOf(
  sheet: CallSheet,
  role: string,
  department: Department,
): DepartmentCall | undefined {
  const calls = (sheet.schedule?.departmentCallTimes ?? []).filter(({ label, callTime }) => label && callTime)
  const same = calls.find(({ label }) => label?.trim().toLowerCase() === role.trim().toLowerCase())
  // People write lines that are no department, such as "Crane" or "Vision", for whoever has these words in their role.
  const named = calls.find(({ label = '' }) => !departmentNamed(label) && isWithin(label, role))
  const craft = craftOf(role)
  // Make-up comes by its own line, else by one for both, and with costume only where there is no other. So do grips.
  const distance = ({ label }: DepartmentCall) => {
    if (craftOf(label) === craft) return 0
    if (craftOf(label)) return 2
    return 1
  }
  const own = inOrder(
    calls.filter(({ label }) => departmentNamed(label) === department),
    effectiveSchedule(sheet).crewCall,
  ).sort((a, b) => distance(a) - distance(b))
  const words = new Set(wordsOf(role))
  const fitting = own.find(({ label = '' }) => wordsOf(label).some((word) => words.has(word)))
  return same ?? named ?? fitting ?? own[0]
}

type Called = Pick<CallSheetCrewRow, 'id' | 'role'> & Partial<CallSheetCrewRow>

/** When a sheet calls somebody: by their own time, else by that of their department; "" for whoever comes with everybody. */
export const ownCallOn = (sheet: CallSheet, { id, role, department, callTime }: Called): string =>
  sheet.overrides?.crew?.[id]?.callTime ||
  callTime ||
  departmentLineOf(sheet, role, departmentOf(role, department))?.callTime ||
  ''

/** The people of a day by department. */
export function crewByDepartment(
  sheet: CallSheet,
  crew: readonly CallSheetCrewRow[] = sheet.snapshot?.crew ?? [],
): SheetDepartment[] {
  const groups = new Map<Department, SheetPerson[]>()
  for (const row of crew) {
    const department = departmentOf(row.role, row.department)
    const own = sheet.overrides?.crew?.[row.id]
    const person = {
      ...row,
      callTime: ownCallOn(sheet, row),
      wrapTime: own?.wrapTime || row.wrapTime,
      note: own?.note ?? '',
    }
    groups.set(department, [...(groups.get(department) ?? []), person])
  }
  return departments.flatMap((department) => {
    const people = groups.get(department)
    return people ? [{ department, people }] : []
  })
}

/** The names of documents that a sheet tells others: none, unless somebody said so. */
export const namedDocuments = (
  { documents = [] }: Pick<Project, 'documents'>,
  { documentIds = [], namesDocuments }: CallSheet,
): string[] =>
  namesDocuments
    ? documentIds.flatMap((id) => documents.find((document) => document.id === id)?.file_name ?? [])
    : []

/** Neither a director of photography nor a director's assistant. */
const makers = {
  directedBy: /^(co-?)?(director|regie|regisseur(in)?)(?![\p{L}-]|['’]s| of| assist)/iu,
  producedBy: /^(co-?)?(producer|produzent(in)?)(?![\p{L}-]|['’]s| assist)/iu,
}

/** Who makes the film: as the sheet says it, else by the crew list. */
export const makerOf = (
  { header }: CallSheet,
  crew: readonly CallSheetCrewRow[],
  field: keyof typeof makers,
): string =>
  header?.[field]?.trim() ||
  crew
    .filter(({ role }) => makers[field].test(role.trim()))
    .map(({ name }) => name)
    .join(', ')

/** Whom the crew rings first, in both languages. */
const rungFirst = [
  /\b(1st|first|1\.)\s*(ad|assistant director)\b|regieassisten/i,
  /production manager|unit manager|produktionsleit|(?<!motiv)(?<!set-?)aufnahmeleit/i,
  /location manager|motiv-?aufnahmeleit/i,
  /\bmedic|sanität/i,
]

/** The chosen people in their order; without a choice those who are usually rung. */
export function keyContactsOf(sheet: CallSheet, crew: readonly CallSheetCrewRow[]): CallSheetCrewRow[] {
  if (sheet.keyContactIds) return sheet.keyContactIds.flatMap((id) => crew.find((row) => row.id === id) ?? [])
  const reachable = crew.filter(({ phone }) => phone)
  if (crew.length <= 4) return reachable
  const found = rungFirst.flatMap((pattern) => reachable.find(({ role }) => pattern.test(role)) ?? [])
  return [...new Set(found.length ? found : reachable)].slice(0, 4)
}
