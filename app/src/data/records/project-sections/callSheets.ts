import { latestNote } from '@/data/latestNote'
import { isRecord } from '@/shared/utils/plain'
import { list, mapList, recordsAsList, rowsOf, texts, withFields } from '@/shared/utils/shape'
import { projectSection } from '../../recordSection'
import type { ProductionHotel, ShootLocation } from './productionHub'

/** Somebody who works on the day of a sheet. */
export interface CallSheetCrewRow {
  id: string
  name: string
  role: string
  phone: string
  email: string
  status: 'confirmed' | 'tentative'
  callTime: string
  wrapTime: string
  isTemporary: boolean
  /** Older sheets have no department: it follows from the role. */
  department?: string
}

export interface CallSheetTechSpecs {
  camera: string
  lenses: string[]
  sensorMode: string
  codec: string
  resolution: string
  framerate: string
}

export interface CallSheetVehicle {
  id: string
  type: string
  plate: string
  driver: string
}

export interface CallSheetGear {
  id: string
  categoryId: string
  quantity: number
  isRental: boolean
}

export interface CallSheetCastRow {
  id: string
  name: string
  actor: string
}

/** What the project said when the sheet was written. */
export interface CallSheetSnapshot {
  /** ISO 8601 */
  snapshotAt?: string
  weather?: string
  sunrise?: string
  sunset?: string
  techSpecs?: CallSheetTechSpecs
  crew: CallSheetCrewRow[]
  locations: ShootLocation[]
  hotels: ProductionHotel[]
  vehicles: CallSheetVehicle[]
  gearList: CallSheetGear[]
  /** Sheets from before there was a cast have none. */
  cast?: CallSheetCastRow[]
  /** When the day begins, by the schedule. Sheets from before they followed it have no time here. */
  callTime?: string
}

/** What somebody wrote about a person, beside what the project says. */
export interface PersonalCall {
  callTime?: string
  wrapTime?: string
  note?: string
}

export interface SheetOverrides {
  techSpecs?: Partial<CallSheetTechSpecs>
  /** Times and notes by the id of the crew row. */
  crew?: Record<string, PersonalCall>
  /** When the people of this sheet come, where a day has several sheets. */
  callTime?: string
}

export interface DepartmentCall {
  id: string
  label?: string
  pickupTime?: string
  callTime?: string
}

/** A part that is played on the day. */
export interface SheetCastMember {
  id: string
  number?: string
  name?: string
  actor?: string
  pickupTime?: string
  makeUpTime?: string
  onSetTime?: string
  notes?: string
}

export interface SheetScene {
  id: string
  sceneNumber?: string
  heading?: string
  shots?: number
  minutes?: number
  location?: string
  cast?: string
}

export interface SheetExtras {
  id: string
  description?: string
  count?: number
  callTime?: string
  notes?: string
}

export interface SheetDrive {
  id: string
  vehicle?: string
  driver?: string
  passengers?: string
  departureTime?: string
  departureLocation?: string
  arrivalTime?: string
  arrivalLocation?: string
}

export interface LocationNote {
  id: string
  locationName?: string
  extras?: string
  police?: string
  toilets?: string
  power?: string
  hospital?: string
  parking?: string
  catering?: string
  notes?: string
}

export interface SpecialNote {
  id: string
  department?: string
  notes?: string
}

/** Where a paper lies that everybody with its address can read, and who has it. */
export interface PublishedSheet {
  url: string
  folder: string
  fileName: string
  at: string
  /** `factsOfPaper` when it was published; what an older version didn't know is missing. */
  facts?: string
  ahead?: string
  scenes?: string
  /** `contentOfSheet` when it was published; missing where an older version did that. */
  content?: string
  /** Who has got this paper by mail. */
  mailedTo?: string[]
  /** Who has an older one, and still worked on these days when this one was published, or got theirs only afterwards. */
  called?: string[]
  /** Who has an older one, but no longer works on these days. */
  calledOff?: string[]
  /** "YYYY-MM-DD", the days for which those older ones called people. */
  calledFor?: string[]
}

/** Times of day are texts "HH:MM", meant at the place and never converted. */
export interface CallSheet {
  id: string
  title?: string
  /** The title as the number of the shooting day has made it, such as "Call Sheet 4": one that somebody types is another. */
  _numbered?: string
  /** "YYYY-MM-DD" */
  date?: string
  /** Number of the shooting day, while that has no date: the sheet waits, and goes where the day goes. */
  waitingDay?: number
  isMultiDay?: boolean
  selectedDates?: string[]
  /** Language of the paper. */
  pdfLanguage?: string
  header?: {
    producedBy?: string
    directedBy?: string
    callTime?: string
    weatherSnippet?: string
    /** Day and text for which the weather was written, "2026-02-18 Rain". Missing means for all days of the sheet. */
    _weatherOf?: string
  }
  schedule?: { crewCall?: string; lunch?: string; wrap?: string; departmentCallTimes?: DepartmentCall[] }
  logistics?: { basecamp?: string; parking?: string; hospital?: string; policeStation?: string }
  notes?: { warnings?: string; safety?: string; directions?: string; general?: string }
  hotel?: { name?: string; address?: string; phone?: string; departmentRooms?: string }
  catering?: { lunchLocation?: string; budget?: string; notes?: string }
  dayInfo?: { dayType?: string }
  /** Blocks of the paper by their names: most are on unless they are switched off here (`isSectionOn`). */
  enabledSections?: Record<string, boolean>
  /** Crew rows of the key contacts, in the order of the paper. Without a choice they are those who are rung first. */
  keyContactIds?: string[]
  /** Says at the head of the paper that all of it may still change. */
  isPreliminary?: boolean
  /** Leaves phone numbers out of the paper. */
  redactPersonalData?: boolean
  /** Documents of the project that are needed on the day. */
  documentIds?: string[]
  /** Names them on the paper, too, which others can read. */
  namesDocuments?: boolean
  cast?: SheetCastMember[]
  scenes?: SheetScene[]
  extras?: SheetExtras[]
  driveSchedule?: SheetDrive[]
  locationNotes?: LocationNote[]
  specialNotes?: SpecialNote[]
  safetyAssessment?: Record<string, { present?: boolean; mitigation?: string }>
  /** What it said of the place that its day has left: whoever slips in a list of places chooses the right one again. */
  _placeBefore?: { site: string } & Pick<CallSheet, 'logistics' | 'safetyAssessment'>
  snapshot?: CallSheetSnapshot
  /** What the project said of the later days, where a sheet has several. */
  daySnapshots?: Record<string, CallSheetSnapshot>
  /** What somebody changed by hand, and nothing else. */
  overrides?: SheetOverrides
  /**
   * Whether the last person who was added came for this day alone. Whoever goes on writing the crew here, person by person
   * and on any device, adds the next one in the same way.
   */
  _addsGuests?: boolean
  /** The sheet takes over whatever changes in the project. */
  autoSync?: boolean
  /** ISO 8601 */
  changedAt?: string
  /** Where everybody who has the address reads the sheet, as it was when it was published. */
  published?: PublishedSheet
  /** The last paper whose link was closed, as long as nothing new is published: people may still have it by mail. */
  _withdrawn?: PublishedSheet
}

declare module '@/types/project' {
  interface ProjectSections {
    callSheets?: CallSheet[]
  }
}

function readSnapshot(snapshot: CallSheetSnapshot): CallSheetSnapshot {
  const { crew, locations, hotels, vehicles, gearList } = snapshot
  return withFields(snapshot, {
    crew: list(crew),
    locations: list(locations),
    hotels: list(hotels),
    vehicles: list(vehicles),
    gearList: list(gearList),
  })
}

type DaySnapshots = NonNullable<CallSheet['daySnapshots']>

function readDaySnapshots(stored: DaySnapshots): DaySnapshots {
  const days = Object.entries(stored).filter(([, snapshot]) => isRecord(snapshot))
  const read = Object.fromEntries(days.map(([date, snapshot]) => [date, readSnapshot(snapshot)]))
  return Object.keys(stored).every((date) => read[date] === stored[date]) ? stored : read
}

const readSchedule = (schedule: NonNullable<CallSheet['schedule']>) =>
  'departmentCallTimes' in schedule
    ? withFields(schedule, { departmentCallTimes: rowsOf<DepartmentCall>(schedule.departmentCallTimes) })
    : schedule

const rowLists = ['cast', 'scenes', 'extras', 'driveSchedule', 'locationNotes', 'specialNotes'] as const

const readRows = (sheet: CallSheet): Partial<CallSheet> =>
  Object.fromEntries(rowLists.filter((name) => name in sheet).map((name) => [name, rowsOf(sheet[name])]))

export const readCallSheets = (stored: unknown): CallSheet[] =>
  mapList(rowsOf<CallSheet>(recordsAsList(stored)), (sheet) =>
    withFields(sheet, {
      ...readRows(sheet),
      ...(sheet.keyContactIds && { keyContactIds: texts(sheet.keyContactIds) }),
      ...(sheet.documentIds && { documentIds: texts(sheet.documentIds) }),
      ...(isRecord(sheet.snapshot) && { snapshot: readSnapshot(sheet.snapshot) }),
      ...(isRecord(sheet.daySnapshots) && {
        daySnapshots: readDaySnapshots(sheet.daySnapshots),
      }),
      ...(isRecord(sheet.schedule) && { schedule: readSchedule(sheet.schedule) }),
    } as Partial<CallSheet>),
  )

/** Two people may have sent mails of the same sheet at once, each to others. */
function withAllMailed(published: PublishedSheet, notes: readonly PublishedSheet[]): PublishedSheet {
  const same = notes.filter(({ at }) => at === published.at)
  const joined = (['mailedTo', 'called'] as const).flatMap((list) => {
    const all = [...new Set(same.flatMap((note) => note[list] ?? []))].sort()
    return all.length === (published[list] ?? []).length ? [] : [[list, all]]
  })
  return joined.length ? { ...published, ...Object.fromEntries(joined) } : published
}

/**
 * Gives each merged sheet the latest note of its publishing: two devices may have published it, or one may have closed its
 * link while the other still noted who got a mail.
 */
export const keepLastPublished = (
  merged: CallSheet[],
  sides: readonly (readonly CallSheet[] | undefined)[],
): CallSheet[] =>
  mapList(merged, (sheet) => {
    const versions = sides.flatMap((sheets) => sheets?.find(({ id }) => id === sheet.id) ?? [])
    const open = versions.flatMap(({ published }) => published ?? [])
    const closed = versions.flatMap(({ _withdrawn }) => _withdrawn ?? [])
    const notes = [...open, ...closed]
    const lastClosed = latestNote(closed[0], closed)
    const published = latestNote(lastClosed ? open[0] : sheet.published, open)
    if (lastClosed && !(published && published.at > lastClosed.at))
      return withFields(sheet, { published: undefined, _withdrawn: withAllMailed(lastClosed, notes) })
    return published
      ? withFields(sheet, { published: withAllMailed(published, notes), _withdrawn: undefined })
      : sheet
  })

export const callSheets = projectSection('callSheets', {
  read: readCallSheets,
  isLong: true,
  refersTo: { keyContactIds: null, documentIds: null, categoryId: null, parentId: null },
})
