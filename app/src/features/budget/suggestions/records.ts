import type { AgreedSum } from '@/data/contracts'
import type { Agreement } from '@/data/records/customAgreements'
import type { Expense } from '@/data/records/expenses'
import type { GearSet } from '@/data/records/gearSets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { TimeEntry } from '@/data/records/timeEntries'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import type { DayFigures } from '@/data/time-tracking'
import type { CrewMember } from '@/types'
import type { ForeignSum } from './foreignSums'

/** What a budget is worked out from, beside its project. */
export interface BudgetRecords {
  rentalTransactions: readonly RentalTransaction[]
  ownedGear: readonly OwnedGearItem[]
  gearSets: readonly GearSet[]
  expenses: readonly Expense[]
  timesheetProjects: readonly TimesheetProject[]
  timeEntries: readonly TimeEntry[]
  customAgreements: readonly Agreement[]
  rentalHouses: readonly UserRentalHouse[]
  /** The insurance rate of own gear in percent, where the project has none of its own. */
  insuranceRatePercent?: number | null | undefined
  /** Whether a receipt is for hired equipment, by its category. */
  isHire?: (expense: Expense) => boolean
  /** Whether a receipt is for nights in a hotel, by its category. */
  isHotel?: (expense: Expense) => boolean
  /** Whether the contact that a receipt names is this person, who may bill under the name of a company. */
  isFrom?: (expense: Expense, person: CrewMember) => boolean
  /** What an expense cost the project, net. */
  costOf: (expense: Expense) => number
  /** On which sums contracts with people of the crew agree, by the ids of these people. */
  agreedSums?: ReadonlyMap<string, AgreedSum>
  /** The hours are those of the person who plans. */
  isOwnWork?: boolean
  /** What the approved weeks of the crew pay, and the work of their days. */
  approved?: { total: number; days: readonly DayFigures[]; elsewhere?: readonly ForeignSum[] }
}
