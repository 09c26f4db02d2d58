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
  /** Absent in older sheets: then it follows from the role. */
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
  /** Absent in sheets from before there was a cast. */
  cast?: CallSheetCastRow[]
  /** When the day begins, as the schedule said it; absent in sheets from before they followed it. */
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
  /** By the id of the crew row. */
  crew?: Record<string, PersonalCall>
  /** Of a further sheet for the same day: when its people come. */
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

/** Times of day are texts "HH:MM", meant at the place and never converted. */
export interface CallSheet {
  id: string
  title?: string
  /** "YYYY-MM-DD" */
  date?: string
  /** The number of its shooting day while that has no date; the sheet goes where the day goes next. */
  waitingDay?: number
  isMultiDay?: boolean
  selectedDates?: string[]
  /** Of the paper. */
  pdfLanguage?: string
  header?: {
    producedBy?: string
    directedBy?: string
    callTime?: string
    weatherSnippet?: string
    /** For which day that was written, with the text: "2026-02-18 Rain". Without it, for all days of the sheet. */
    _weatherOf?: string
  }
  schedule?: { crewCall?: string; lunch?: string; wrap?: string; departmentCallTimes?: DepartmentCall[] }
  logistics?: { basecamp?: string; parking?: string; hospital?: string; policeStation?: string }
  notes?: { warnings?: string; safety?: string; directions?: string; general?: string }
  hotel?: { name?: string; address?: string; phone?: string; departmentRooms?: string }
  catering?: { lunchLocation?: string; budget?: string; notes?: string }
  dayInfo?: { dayType?: string }
  /** Blocks of the paper by their names: all but the diets are on unless they are switched off here. */
  enabledSections?: Record<string, boolean>
  /** Crew rows, in the order of the paper. Without a choice those who are rung first stand there. */
  keyContactIds?: string[]
  /** Leaves phone numbers out of the paper. */
  redactPersonalData?: boolean
  cast?: SheetCastMember[]
  scenes?: SheetScene[]
  extras?: SheetExtras[]
  driveSchedule?: SheetDrive[]
  locationNotes?: LocationNote[]
  specialNotes?: SpecialNote[]
  safetyAssessment?: Record<string, { present?: boolean; mitigation?: string }>
  snapshot?: CallSheetSnapshot
  /** Of a sheet for several days, those of its later ones. */
  daySnapshots?: Record<string, CallSheetSnapshot>
  /** Only what somebody changed by hand. */
  overrides?: SheetOverrides
  /** Takes over whatever changes in the project. */
  autoSync?: boolean
  /** ISO 8601 */
  changedAt?: string
  /** Where everybody who has the address can read it, as it was then. */
  published?: {
    url: string
    folder: string
    fileName: string
    at: string
    /** `factsOfPaper` of then; absent where an older version published it. */
    facts?: string
    /** `contentOfSheet` of then; absent where an older version published it. */
    content?: string
  }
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
      ...(isRecord(sheet.snapshot) && { snapshot: readSnapshot(sheet.snapshot) }),
      ...(isRecord(sheet.daySnapshots) && {
        daySnapshots: readDaySnapshots(sheet.daySnapshots),
      }),
      ...(isRecord(sheet.schedule) && { schedule: readSchedule(sheet.schedule) }),
    } as Partial<CallSheet>),
  )

/** After a merge, each sheet as it was published last. */
export const keepLastPublished = (
  merged: CallSheet[],
  sides: readonly (readonly CallSheet[] | undefined)[],
): CallSheet[] =>
  mapList(merged, (sheet) => {
    const notes = sides.map((sheets) => sheets?.find(({ id }) => id === sheet.id)?.published)
    const published = latestNote(sheet.published, notes)
    return published ? withFields(sheet, { published }) : sheet
  })

export const callSheets = projectSection('callSheets', {
  read: readCallSheets,
  isLong: true,
  refersTo: { keyContactIds: null, categoryId: null, parentId: null },
})
