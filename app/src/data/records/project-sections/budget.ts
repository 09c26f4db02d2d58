import { parseGermanOrIsoDate } from '@/shared/utils/dates'
import { mapRecords, record, withFields, withRowIds } from '@/shared/utils/shape'
import { projectSection } from '../../recordSection'

/** What a rented line's insurance costs: an amount, or a share of what it stands for. */
export interface LineInsurance {
  /** Missing means a percentage. */
  insuranceMode?: 'flat' | 'percent'
  insuranceCost?: number
  insurancePercent?: number
  /** What the percentage is of; missing means the rental. */
  insuranceBase?: 'rental' | 'purchase' | 'custom'
  purchaseCost?: number
  insuredValue?: number
}

/** Null means: as many as the project has. */
export interface CateringCalc {
  people?: number | null
  days?: number | null
  /** For one person and day. */
  rate?: number
}

export interface TransportCalc {
  /** "km" adds the distance to what the vehicles cost. */
  mode?: 'km'
  km?: number
  ratePerKm?: number
  chargeBasis?: 'estimate' | 'actual'
}

/** A line that somebody named; its amounts stand under "custom_" and its id. */
export interface CustomLine {
  id: string
  label: string
  section: string
}

/**
 * The planned amounts of a project, each under the key of its line, such as `crew`, `rental_<house>` or
 * `custom_<id>`, and how they add up.
 */
export interface ProjectBudget {
  /** "rate": at least the day rates of the crew. */
  model?: 'fixed' | 'rate'
  contingency?: number
  contingencyMode?: 'fixed' | 'percent'
  /** In percent, on top of all else. */
  profitMargin?: number
  overtimeMode?: 'fixed' | 'percent' | 'timeTracking'
  /** Of what the crew costs. */
  overtimePercent?: number
  /** The amounts of a section that is off stay, but don't count. */
  sectionsEnabled?: { postProduction?: boolean; setDesign?: boolean }
  surcharges?: Readonly<Record<string, number>>
  cateringCalc?: CateringCalc
  transportCalc?: TransportCalc
  customLines?: CustomLine[]
  /** Of older projects, and only read. */
  total?: number
  [line: string]: unknown
}

/** What was spent, under the same keys. */
export type BillingActuals = Readonly<Record<string, unknown>>

/** What somebody pays for all units of a row, where they are bought for the project. */
export interface PurchasePrice {
  /** Of the row in the gear list. */
  id: string
  price?: number
}

export interface BillingSettings {
  /** The working conditions that the budget counts with: read them with `readRateRules`. */
  rateRules?: object
  /** By the key of the line. */
  lineInsurance?: Readonly<Record<string, LineInsurance>>
  /**
   * Planned amounts that somebody took from the crew, catering and the like, by the key of their line. One that still
   * stands there follows its source as soon as somebody says so.
   */
  taken?: Readonly<Record<string, number>>
  /** Not in the rows themselves: those go to members who see no money. */
  purchases?: readonly PurchasePrice[]
}

declare module '@/types/project' {
  interface ProjectSections {
    budget?: ProjectBudget
    billingActuals?: BillingActuals
    billingSettings?: BillingSettings
    /** When rented gear is paid for: first and last day ("YYYY-MM-DD"). */
    rental_start_date?: string
    rental_end_date?: string
    /** Of older projects, and only read. */
    rentalBudget?: { total?: number }
    totals?: { rateTotal?: number }
  }
}

function readBudget(stored: unknown): ProjectBudget {
  const known: ProjectBudget = record(stored)
  return known.customLines
    ? withFields(known, {
        customLines: withRowIds(mapRecords<CustomLine>(known.customLines, (line) => line)),
      })
    : known
}

function readSettings(stored: unknown): BillingSettings {
  const known: BillingSettings = record(stored)
  return known.purchases
    ? withFields(known, { purchases: mapRecords<PurchasePrice>(known.purchases, (price) => price) })
    : known
}

const readDay = (stored: unknown): string => parseGermanOrIsoDate(stored) ?? ''

/** Lines of rental houses, here and in the insurance of lines. */
const refersTo = { 'rental_*': 'userRentalHouses' }

export const budget = projectSection('budget', { read: readBudget, refersTo })
export const billingActuals = projectSection('billingActuals', { read: record, refersTo })
export const billingSettings = projectSection('billingSettings', { read: readSettings, refersTo })
export const rentalStart = projectSection('rental_start_date', { read: readDay })
export const rentalEnd = projectSection('rental_end_date', { read: readDay })
