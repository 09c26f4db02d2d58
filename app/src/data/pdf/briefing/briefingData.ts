import type { ListWeights } from '@/data/projects'
import type { Translate } from '@/i18n'
import type { CameraPackage, Category, Project, SelectedLens } from '@/types'
import type { PackageDiagram } from './diagram'

/** One device of a package with what a reader has to know of it. */
export interface RosterEntry {
  category: string
  /** Where the label stands in the dictionary, and its English text. */
  label: readonly [key: string, english: string]
  name: string
  specs: readonly string[]
  notes: string
  quantity?: number
}

export interface BriefingPackage {
  pkg: CameraPackage
  letter: string
  /** "#rrggbb" */
  color: string
  roster: readonly RosterEntry[]
  diagram: PackageDiagram | null
  focusMonitor: string
}

export interface LensFacts {
  frontMm?: number
  closeFocusM?: number
  lengthMm?: number
  weightG?: number
}

export interface BriefingLens extends SelectedLens {
  cameras: readonly { letter: string; color: string }[]
  facts: LensFacts
}

interface Person {
  name?: string
  role?: string
  phone?: string
  email?: string
}

/** All that a briefing prints. The page looks it up, so that the worker needs neither records nor the catalogue. */
export interface BriefingData {
  project: Pick<
    Project,
    | 'name'
    | 'client'
    | 'location'
    | 'notes'
    | 'crew'
    | 'temporaryCrew'
    | 'shootSchedule'
    | 'projectRequirements'
    | 'transportation'
    | 'cartsAccessories'
    | 'providerPickupAppointments'
    | 'version'
  >
  temporaryGear: readonly (Category & { weights: ListWeights })[]
  accentColor?: string
  /** The user's own logo, as a data address. */
  logo?: string | undefined
  shootingDays: number
  people: readonly Person[]
  lenses: readonly BriefingLens[]
  packages: readonly BriefingPackage[]
  rentalHouses: readonly { id: string; name: string }[]
  weights: {
    total: number
    perCategory: readonly { name: string; weightKg: number }[]
    unweighed: number
    payloadKg?: number
  }
  /** What is declared to customs, where anything is. */
  customs?: {
    units: number
    value: number
    currency: string
    weightKg: number
    countries: readonly string[]
    number: string
  }
}

/** What every card is made with. */
export interface BriefingContext {
  t: Translate
  locale: string
  data: BriefingData
  /** The colour of this document. */
  color: string
}
