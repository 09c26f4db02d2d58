import { parseGermanOrIsoDate } from '@/shared/utils/dates'
import { mapRecords, record, withFields, withRowIds } from '@/shared/utils/shape'
import { projectSection } from '../../recordSection'

/** What a rented line's insurance costs: an amount, or a share of what it stands for. */
export interface LineInsurance {
  /** How the insurance is reckoned: as a percentage, where this is missing. */
  insuranceMode?: 'flat' | 'percent'
  /** Null once somebody has emptied its field, as the other; 0 is an answer. */
  insuranceCost?: number | null
  insurancePercent?: number | null
  /** What the percentage is taken of; missing means of the rental. */
  insuranceBase?: 'rental' | 'purchase' | 'custom'
  purchaseCost?: number
  insuredValue?: number
}

/** People and days are null where the project's own numbers count. */
export interface CateringCalc {
  people?: number | null
  days?: number | null
  /** Price for one person and day. */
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
  /** With "rate" the budget is at least the day rates of the crew. */
  model?: 'fixed' | 'rate'
  contingency?: number
  contingencyMode?: 'fixed' | 'percent'
  /** A percentage on top of everything else. */
  profitMargin?: number
  overtimeMode?: 'fixed' | 'percent' | 'timeTracking'
  /** Percentage of what the crew costs. */
  overtimePercent?: number
  /** Switched off, a section keeps its amounts, but they don't count. */
  sectionsEnabled?: { postProduction?: boolean; setDesign?: boolean }
  surcharges?: Readonly<Record<string, number>>
  cateringCalc?: CateringCalc
  transportCalc?: TransportCalc
  customLines?: CustomLine[]
  /** The whole budget of older projects, which is only read. */
  total?: number
  [line: string]: unknown
}

/** What was spent, by the keys of the planned lines. */
export type BillingActuals = Readonly<Record<string, unknown>>

/** What somebody pays to buy all units of a row for the project. */
export interface PurchasePrice {
  /** Id of the row in the gear list. */
  id: string
  price?: number
}

export interface BillingSettings {
  /** The working conditions that the budget counts with: read them with `readRateRules`. */
  rateRules?: object
  /** Insurance by the key of the line. */
  lineInsurance?: Readonly<Record<string, LineInsurance>>
  /**
   * Planned amounts that somebody took from the crew, catering and the like, by the key of their line. One that still
   * stands there follows its source as soon as somebody says so.
   */
  taken?: Readonly<Record<string, number>>
  /** Prices of bought rows. They don't stand in the rows, which members see who may see no money. */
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
    /** Sums of older projects, which are only read. */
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

/** Keys of lines for rental houses hold their ids. */
const refersTo = { 'rental_*': 'userRentalHouses' }

export const budget = projectSection('budget', { read: readBudget, refersTo, inTemplates: 'budget' })
export const billingActuals = projectSection('billingActuals', { read: record, refersTo })
export const billingSettings = projectSection('billingSettings', {
  read: readSettings,
  refersTo,
  inTemplates: 'budget',
})
export const rentalStart = projectSection('rental_start_date', { read: readDay })
export const rentalEnd = projectSection('rental_end_date', { read: readDay })
