import { roundMoney } from '@common/money'
import { countUnits, libraryIdOf, partsOfUnits } from '@/data/owned-gear'
import { comingItems, isGearThere, type OwnUnits, ownUnitsIn, sumUnits } from '@/data/projects'
import type { GearSet } from '@/data/records/gearSets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { linesOf } from '@/data/rental'
import type { Project } from '@/types'
import { getInsuranceStatus, type InsuranceStatus, isCovered } from './cover'
import { percentOf } from './fleetValuation'
import { insuredMembers, isInsurable } from './insuranceRows'
import { rentedRateOf } from './rentedRate'
import {
  type Devices,
  getReplacementValue,
  hasEstimatedValue,
  isEstimatedValue,
  resolveStockValue,
} from './replacementValue'

export const insuranceSources = ['owned', 'rental', 'subrental'] as const
export type InsuranceSource = (typeof insuranceSources)[number]

export interface InsuredLine {
  id: string
  /** The name of rented gear; own gear is called as its register says. */
  name: string
  item?: OwnedGearItem
  units: number
  /** The value of all units; null where nobody knows it. */
  value: number | null
  /** Whether the value is the catalogue's. */
  isEstimated?: boolean
  /** Rented gear has no policy of the user's. */
  status: InsuranceStatus | 'rental'
}

export type LapseReason = 'no_insurance' | 'expired' | 'no_value'

export interface InsuranceGap {
  line: InsuredLine
  reason: LapseReason
}

export interface SourceInsurance {
  items: readonly InsuredLine[]
  totalValue: number
  totalInsured: number
  coveragePercent: number
  gaps: readonly InsuranceGap[]
}

export interface ProjectInsuranceRecords {
  ownedGear: readonly OwnedGearItem[]
  gearSets?: readonly GearSet[]
  rentalTransactions?: readonly RentalTransaction[]
  devices?: Devices
  today: string
  /** The rate in percent, where the project has none of its own. */
  ratePercent?: number | null
}

type Gear = Pick<Project, 'categories' | 'temporaryGear'>

const rentedUnits = (projectId: string, rentals: readonly RentalTransaction[]): OwnUnits =>
  sumUnits(
    rentals
      .filter((rental) => rental.linked_project_id === projectId && !rental.deleted)
      .filter(({ status }) => status !== 'cancelled')
      .flatMap(linesOf)
      .flatMap(({ gear_id, ownedGearId, owned_gear_id, quantity = 1 }) => {
        const id = gear_id || ownedGearId || owned_gear_id
        return id ? [[id, quantity] as const] : []
      }),
  )

/** The gravest reason first. */
export function lapsesOf({ status, value }: InsuredLine): LapseReason[] {
  const reasons: LapseReason[] = value === null ? ['no_value'] : []
  if (status === 'uninsured') reasons.unshift('no_insurance')
  if (status === 'expired') reasons.unshift('expired')
  return reasons
}

const gapOf = (line: InsuredLine): InsuranceGap[] =>
  lapsesOf(line)
    .slice(0, 1)
    .map((reason) => ({ line, reason }))

const sumOf = (lines: readonly InsuredLine[]) =>
  roundMoney(lines.reduce((sum, { value }) => sum + (value ?? 0), 0))

const insuranceOf = (
  items: readonly InsuredLine[],
  totalValue: number,
  totalInsured: number,
): SourceInsurance => ({
  items,
  totalValue,
  totalInsured,
  coveragePercent: percentOf(totalInsured, totalValue),
  gaps: items.flatMap(gapOf),
})

const nothing = insuranceOf([], 0, 0)

/** The policies of sets that are insured as a whole, where they hold as many units of an item as are wanted. */
function policiesOfSets(gearSets: readonly GearSet[], id: string, wanted: number) {
  const holding = gearSets.flatMap((set) => {
    const member = insuredMembers(set).find(({ owned_gear_id }) => owned_gear_id === id)
    return member ? [{ set, units: member.quantity || 1 }] : []
  })
  const units = holding.reduce((sum, entry) => sum + entry.units, 0)
  return units < wanted ? [] : holding.flatMap(({ set }) => set.insurance_policies ?? [])
}

const wantedOf = (units: OwnUnits, item: OwnedGearItem) => Math.min(units.get(item.id) ?? 0, countUnits(item))

/** What covers so many units of an own item: its policies, and those of its sets. */
export const policiesOf = (item: OwnedGearItem, wanted: number, gearSets: readonly GearSet[] = []) => [
  ...(item.insurance_policies ?? []),
  ...policiesOfSets(gearSets, item.id, wanted),
]

/** As few insured sets as hold these units. Those of which most is there come first: two kits may share batteries. */
function setsWith(units: OwnUnits, gearSets: readonly GearSet[]): GearSet[] {
  const left = new Map(units)
  const neededOf = (set: GearSet) =>
    insuredMembers(set).filter(({ owned_gear_id: id }) => (left.get(id) ?? 0) > 0)
  return gearSets
    .filter(({ insurance_policies }) => insurance_policies?.length)
    .toSorted((a, b) => neededOf(b).length - neededOf(a).length)
    .filter((set) => {
      const needed = neededOf(set)
      for (const { owned_gear_id: id, quantity } of needed)
        left.set(id, (left.get(id) ?? 0) - (quantity || 1))
      return needed.length > 0
    })
}

/** Own gear, each item with the policies that cover it in the project, also those of sets that come along. */
export function withPoliciesOfSets(
  project: Gear,
  { ownedGear, gearSets = [] }: Pick<ProjectInsuranceRecords, 'ownedGear' | 'gearSets'>,
): OwnedGearItem[] {
  const units = ownUnitsIn(project)
  const sets = setsWith(units, gearSets)
  return ownedGear.map((item) => ({
    ...item,
    insurance_policies: policiesOf(item, wantedOf(units, item), sets),
  }))
}

/** Own gear in a project. What is insured with its set is covered by that. */
export function insuranceOfOwn(units: OwnUnits, records: ProjectInsuranceRecords): SourceInsurance {
  const { ownedGear, gearSets, devices, today } = records
  const lines = ownedGear.flatMap((item): InsuredLine[] => {
    const wanted = wantedOf(units, item)
    if (!wanted || !isInsurable(item)) return []
    const each = getReplacementValue(item, devices)
    const policies = policiesOf(item, wanted, gearSets)
    return [
      {
        id: item.id,
        name: '',
        item,
        units: wanted,
        value: each === null ? null : roundMoney(each * wanted),
        ...(hasEstimatedValue(item, devices) && { isEstimated: true }),
        status: getInsuranceStatus({ insurance_policies: policies }, today),
      },
    ]
  })
  const covered = lines.filter(({ status }) => status !== 'rental' && isCovered(status))
  return insuranceOf(lines, sumOf(lines), sumOf(covered))
}

/** Rented gear: the user's estimate, else what is known of its value. A rate says that it is insured. */
function insuranceOfRented(
  { categories, temporaryGear }: Gear,
  estimate: number | null | undefined,
  rate: number,
  devices: Devices | undefined,
): SourceInsurance {
  const lines = comingItems([...categories, ...temporaryGear]).flatMap((row): InsuredLine[] => {
    const rented = (row.providerAssignments ?? []).filter(({ type }) => type === 'rental')
    const units = rented.reduce((sum, { quantity }) => sum + (quantity ?? row.quantity), 0)
    if (!units) return []
    const each = resolveStockValue(libraryIdOf(row), null, null, devices)
    const value = each === null ? null : roundMoney(each * units)
    const estimated = isEstimatedValue(libraryIdOf(row), each) && { isEstimated: true }
    return [{ id: row.id, name: row.name, units, value, ...estimated, status: 'rental' }]
  })
  const value = isGiven(estimate) ? Math.max(0, estimate) : sumOf(lines)
  const isInsured = rate > 0
  const insurance = insuranceOf(lines, value, isInsured ? value : 0)
  // The estimate stands for all of them.
  return isGiven(estimate) ? { ...insurance, gaps: [] } : insurance
}

const isGiven = (value: number | null | undefined): value is number => (value ?? null) !== null

/** What a project's gear is worth by its source, and what of it is covered. */
export function getProjectInsurance(project: Project, records: ProjectInsuranceRecords) {
  const { owned, rental, subrental } = project.settings?.insuranceSettings ?? {}
  const assigned = ownUnitsIn(project)
  // What comes along as a part of other gear has a value of its own.
  const ownUnits = sumUnits([...assigned, ...partsOfUnits(assigned, records.ownedGear)])
  const isCounted = owned?.enabled !== false
  // Linked rentals hold what the gear list assigns: no unit counts twice.
  const linked = [...rentedUnits(project.id, records.rentalTransactions ?? [])].map(
    ([id, units]) => [id, Math.max(0, units - (isCounted ? (ownUnits.get(id) ?? 0) : 0))] as const,
  )
  const byProvider: Record<InsuranceSource, SourceInsurance> = {
    owned: isCounted ? insuranceOfOwn(ownUnits, records) : nothing,
    rental:
      rental?.enabled === false
        ? nothing
        : insuranceOfRented(
            project,
            rental?.estimatedValue,
            rentedRateOf(rental, records.ratePercent),
            records.devices,
          ),
    subrental: subrental?.enabled === false ? nothing : insuranceOfOwn(new Map(linked), records),
  }
  const all = insuranceSources.map((source) => byProvider[source])
  const total = (field: 'totalValue' | 'totalInsured') =>
    roundMoney(all.reduce((sum, source) => sum + source[field], 0))
  const totalValue = total('totalValue')
  const totalInsured = total('totalInsured')
  return {
    byProvider,
    totals: {
      totalValue,
      totalInsured,
      coveragePercent: percentOf(totalInsured, totalValue),
      gapCount: all.reduce((sum, { gaps }) => sum + gaps.length, 0),
    },
  }
}

const isOutOn = ({ start_date, end_date }: RentalTransaction, day: string) =>
  (start_date || day) <= day && day <= (end_date || start_date || day)

/** The insurance on the day `today` alone: the gear of the whole shoot, and what is booked for that day. */
export const getInsuranceOfDay = (project: Project, records: ProjectInsuranceRecords): ProjectInsurance =>
  getProjectInsurance(
    {
      ...project,
      temporaryGear: project.temporaryGear.filter((category) => isGearThere(category, records.today)),
    },
    {
      ...records,
      rentalTransactions: records.rentalTransactions?.filter((rental) => isOutOn(rental, records.today)),
    },
  )

export type ProjectInsurance = ReturnType<typeof getProjectInsurance>
