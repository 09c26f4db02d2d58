import { contentsOf } from '@common/calendar/entries'
import { roundMoney } from '@common/money'
import { dayNumber } from '@common/wallTime'
import type { AddressBook } from '@/data/contacts'
import type { CateringCalc, TransportCalc } from '@/data/records/project-sections/budget'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { netOf } from '@/data/rental'
import { aggregateDietaryProfiles, effectiveDietary } from '@/shared/utils/dietaryProfile'
import type { CrewMember, ProjectVehicle, TemporaryCrewMember } from '@/types'
import { amountOf, isGiven, sumOf } from './amounts'

/** A part of a line's amount, such as one person or one document. */
export interface SubItem {
  label: string
  value: number
}

export interface LineSource {
  total: number
  subItems: SubItem[]
}

export interface CrewItem extends SubItem {
  color: string
}

const roundedSum = (items: readonly SubItem[]) => roundMoney(sumOf(items.map(({ value }) => value)))

/** People and days are those of the project until somebody types others. */
export function computeCateringPlan({
  cateringCalc = {},
  crew = [],
  temporaryCrew = [],
  rentalDays = 0,
  contacts,
}: {
  cateringCalc?: CateringCalc
  crew?: readonly CrewMember[]
  temporaryCrew?: readonly TemporaryCrewMember[]
  rentalDays?: number
  contacts?: AddressBook
} = {}) {
  const autoPeople = crew.length + temporaryCrew.length
  const autoDays = amountOf(rentalDays)
  const people = isGiven(cateringCalc.people) ? amountOf(cateringCalc.people) : autoPeople
  const days = isGiven(cateringCalc.days) ? amountOf(cateringCalc.days) : autoDays
  const rate = amountOf(cateringCalc.rate)
  const dietBreakdown = aggregateDietaryProfiles(
    [...crew, ...temporaryCrew].map(({ name, dietary, contactId }) => ({
      name,
      dietary: effectiveDietary(dietary, contacts?.find(contactId)?.dietary),
    })),
  )
  const total = roundMoney(people * days * rate)
  return { people, days, rate, total, autoPeople, autoDays, dietBreakdown }
}

/** Vehicles by the day, and on top of them the distance where it is charged. */
export function computeVehicleAutoSource({
  cars = [],
  rentalDays = 0,
  transportCalc = {},
  actualKm = 0,
}: {
  cars?: readonly ProjectVehicle[]
  rentalDays?: number
  transportCalc?: TransportCalc
  actualKm?: number
} = {}) {
  const subItems = cars.flatMap((car): SubItem[] => {
    const rate = amountOf(car.dailyRate)
    const days = isGiven(car.days) ? amountOf(car.days) : amountOf(rentalDays)
    return rate > 0 ? [{ label: `${car.type || 'Vehicle'} · ${days}d`, value: roundMoney(rate * days) }] : []
  })
  const km = transportCalc.mode === 'km' ? distanceCost(transportCalc, actualKm) : null
  if (km && km.estimateCost > 0) subItems.push({ label: `${km.estimateKm} km`, value: km.estimateCost })
  return { total: roundedSum(subItems), subItems, km }
}

function distanceCost(calc: TransportCalc, actual: number) {
  const estimateKm = amountOf(calc.km)
  const actualKm = amountOf(actual)
  const ratePerKm = amountOf(calc.ratePerKm)
  const estimateCost = roundMoney(estimateKm * ratePerKm)
  const actualCost = roundMoney(actualKm * ratePerKm)
  const chargeBasis: TransportCalc['chargeBasis'] = calc.chargeBasis === 'actual' ? 'actual' : 'estimate'
  const chargedCost = chargeBasis === 'actual' ? actualCost : estimateCost
  return { estimateKm, actualKm, ratePerKm, estimateCost, actualCost, chargeBasis, chargedCost }
}

/** What sub-rentals cost that somebody linked to the project, net. */
export function computeSubRentalAutoSource({
  rentalTransactions = [],
  projectId,
}: {
  rentalTransactions?: readonly RentalTransaction[]
  projectId?: string
} = {}): LineSource {
  if (!projectId) return { total: 0, subItems: [] }
  const subItems = rentalTransactions.flatMap((rental): SubItem[] => {
    if (rental.deleted || rental.linked_project_id !== projectId || rental.status === 'cancelled') return []
    const net = roundMoney(netOf(rental))
    const label = rental.name || rental.renter_name || contentsOf(rental) || 'Sub-rental'
    return net > 0 ? [{ label, value: net }] : []
  })
  return { total: roundedSum(subItems), subItems }
}

/** The days on which somebody is booked; `fallback` where none are named. */
export function countTempCrewDays(member: TemporaryCrewMember, fallback = 0): number {
  if (member.dateMode === 'specific' && Array.isArray(member.specificDates))
    return new Set(member.specificDates.filter(Boolean)).size || fallback
  if (member.dateMode !== 'range') return fallback
  const length = dayNumber(member.endDate) - dayNumber(member.startDate) + 1
  return length > 0 ? length : fallback
}

const nameOf = (member: CrewMember, role: string) => `${member.name || 'Crew'} (${member.role || role})`

export function computeTempCrewAutoSource({
  temporaryCrew = [],
  rentalDays = 0,
}: {
  temporaryCrew?: readonly TemporaryCrewMember[]
  rentalDays?: number
} = {}) {
  const items = temporaryCrew.flatMap((member): CrewItem[] => {
    const rate = amountOf(member.dayRate)
    // Single days that nobody has chosen yet cost nothing.
    const days = countTempCrewDays(member, member.dateMode === 'specific' ? 0 : amountOf(rentalDays))
    const label = `${nameOf(member, 'Temp')} · ${days}d`
    return rate > 0 ? [{ label, value: roundMoney(rate * days), color: '' }] : []
  })
  return { items, total: roundedSum(items) }
}

/** The user's own work is no cost from outside, and has a sum of its own. */
export function computeCrewAutoSource({
  crew = [],
  rentalDays = 0,
}: {
  crew?: readonly CrewMember[]
  rentalDays?: number
} = {}) {
  const items = crew.flatMap((member) => {
    const rate = amountOf(member.dayRate)
    const value = roundMoney(rate * amountOf(rentalDays))
    const isOwnLabour = member.ownLabour === true
    return rate > 0 ? [{ label: nameOf(member, 'Member'), value, color: '', isOwnLabour }] : []
  })
  return {
    items,
    externalTotal: roundedSum(items.filter(({ isOwnLabour }) => !isOwnLabour)),
    ownLabourTotal: roundedSum(items.filter(({ isOwnLabour }) => isOwnLabour)),
  }
}
