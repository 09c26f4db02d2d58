import type {
  CallSheet,
  CallSheetCrewRow,
  CallSheetTechSpecs,
  DepartmentCall,
  LocationNote,
  SheetCastMember,
  SheetDrive,
  SheetExtras,
  SpecialNote,
} from '@/data/records/project-sections/callSheets'
import type { DietarySummary } from '@/shared/utils/dietaryProfile'
import type { Department } from './departments'

export interface PaperScene {
  /** "unassigned" for shots without a scene. */
  sceneNumber: string
  heading: string
  shotCount: number
  totalMins: number
  /** Minutes after the crew call; absent where no schedule says it. */
  span?: { from: number; to: number }
  /** "09:00"; absent where no crew call is known. */
  estStart?: string
  estEnd?: string
  location: string
  castNames: readonly string[]
}

export interface PaperPlace {
  name: string
  address: string
  mapsUrl: string | null
}

export interface PaperCrewRow extends CallSheetCrewRow {
  note: string
}

export interface SheetCall extends DepartmentCall {
  /** Set where nobody has written the line: it follows from the schedule. */
  department?: Department
}

/** One day of a call sheet with everything that its paper says; empty parts are left out. */
export interface CallSheetDay {
  title: string
  /** All of it may still change. */
  isPreliminary: boolean
  project: { name: string; client: string; productionCompany: string }
  /** "YYYY-MM-DD" */
  date: string
  shootDayNumber?: number
  totalShootDays?: number
  dayType: string
  schedule: { crewCall: string; lunch: string; wrap: string }
  sunrise: string
  sunset: string
  /** The sun stays up all day, or down. */
  polar: 'day' | 'night' | null
  header: { producedBy: string; directedBy: string; weather: string }
  place: PaperPlace | null
  /** Where else scenes of the day are shot. */
  otherPlaces: readonly PaperPlace[]
  locationDetails: {
    parkingDirections?: string | undefined
    hmuBase?: string
    powerNotes?: string
    logisticsNotes?: string
    accessNotes?: string | undefined
    /** Whom to ask there. */
    contact?: string
    /** A JPEG as a data address. */
    sketchDataUrl?: string
  } | null
  logistics: NonNullable<CallSheet['logistics']>
  notes: NonNullable<CallSheet['notes']>
  keyContacts: readonly Pick<CallSheetCrewRow, 'name' | 'role' | 'phone'>[]
  isRedacted: boolean
  scenes: readonly PaperScene[]
  cast: readonly SheetCastMember[]
  departmentCalls: readonly SheetCall[]
  breakdown: readonly { category: string; elements: readonly { name: string; scenes: readonly string[] }[] }[]
  episodes: readonly { number?: number | string; name?: string }[]
  extras: readonly SheetExtras[]
  /** The crew by department, in the order of the paper. */
  crew: readonly { department: Department; rows: readonly PaperCrewRow[] }[]
  drives: readonly SheetDrive[]
  techSpecs: CallSheetTechSpecs | null
  hotel: NonNullable<CallSheet['hotel']>
  catering: NonNullable<CallSheet['catering']>
  dietary: DietarySummary | null
  /** Names of those whose diets and allergies are missing there. */
  foodToAskFor: readonly string[]
  equipment: {
    /** Kilograms of the units whose weight is known. */
    totalWeight: number
    unweighedUnits: number
    totalUnits: number
    /** Watts of the cameras with all that is on them. */
    totalPower: number
    /** Names of devices that count as nothing in it, because nobody knows their draw. */
    unknownDraws?: readonly string[]
    /** The catalogue doesn't know what lamps draw: a socket that is enough for the cameras may be none for them. */
    hasLamps?: boolean
  } | null
  /** What is booked for some days only, this one among them, by category. */
  dayGear: readonly { category: string; items: readonly string[] }[]
  specialNotes: readonly SpecialNote[]
  locationNotes: readonly LocationNote[]
  /** Names of the project's documents, where the sheet may tell them. */
  documents: readonly string[]
  /** Answers on safety, by the keys of `hazards`. */
  safetyAssessment: NonNullable<CallSheet['safetyAssessment']>
}
