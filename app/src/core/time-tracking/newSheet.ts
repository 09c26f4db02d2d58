import { toDay } from '@common/wallTime'
import { actingUid } from '@/data/auth'
import { plannedDaysOf } from '@/data/projects'
import { type TimesheetProject, timesheetProjects } from '@/data/records/timesheetProjects'
import {
  builtInAgreements,
  configOfRules,
  defaultRateRules,
  findBuiltInAgreement,
  levelOfRole,
  placeOfRegion,
  type RateRules,
  usualBreak,
} from '@/data/time-tracking'
import { getUserCurrency } from '@/shared/utils/currency'
import { nowIso } from '@/shared/utils/plain'
import type { Project } from '@/types'
import { withOwnCustomer } from '../collab'
import { getCompanies, getIssuer } from '../companies'
import { addRecord, freeId } from '../records'
import { getPreference } from '../state'
import { ownEntryIn } from './ownEntry'

export type SheetFields = Omit<TimesheetProject, 'id'>

export const noAgreement = '__none__'

/** The agreement that usually governs work in a country. */
export const agreementFor = (country: string) =>
  builtInAgreements.find((agreement) => agreement.country === country)?.id ?? noAgreement

/**
 * Work is paid in the money of one's invoices. Who has a single business and has said nothing of that has chosen one for the
 * screen at most; of several, each has its own.
 */
function usualCurrency(): string {
  const { currency } = getIssuer()
  const isSaid = currency !== 'EUR' || getCompanies().companies.length > 1
  return isSaid ? currency : getPreference('currency', '') || currency
}

/** What a new timesheet begins with. */
export function newSheet(region: string, crewMemberName: string): SheetFields {
  const { country, holidayState } = placeOfRegion(region)
  return {
    name: '',
    country,
    agreementId: agreementFor(country),
    crewMemberName,
    rate: { type: 'daily', currency: usualCurrency() },
    customAgreementConfig: configOfRules(defaultRateRules),
    conditions: {
      holidayState,
      breakDeduction: usualBreak,
      roundOvertimeUp: false,
    },
  }
}

/** What a project proposes for its timesheet. */
function proposalOf(project: Project | undefined) {
  const days = plannedDaysOf(project).map(toDay)
  const me = project && ownEntryIn(project)
  return {
    name: project?.name,
    productionCompany: project && withOwnCustomer(project).client,
    role: me?.role,
    dayRate: me?.dayRate,
    startDate: days[0],
    endDate: days.at(-1),
  }
}

/** A new timesheet without what a project has proposed for it: whoever chose the wrong one keeps nothing of that. */
export function withoutProposals(form: SheetFields, project: Project | undefined): SheetFields {
  const { dayRate, role, ...proposed } = proposalOf(project)
  const taken = Object.entries(proposed).filter(
    ([field, value]) => value && form[field as keyof typeof proposed] === value,
  )
  const { type, amount } = form.rate ?? {}
  return {
    ...form,
    ...Object.fromEntries(taken.map(([field]) => [field, undefined])),
    ...(role && form.role === role && withRole('', form)),
    ...(dayRate &&
      type === 'daily' &&
      amount === dayRate && { rate: { ...form.rate, amount: undefined, currency: usualCurrency() } }),
  }
}

/** What changes where a timesheet goes from one project, or none, to another. What somebody typed stays. */
export function linkedTo(
  project: Project | undefined,
  form: SheetFields,
  projectBefore?: Project | undefined,
): Partial<SheetFields> {
  const before = proposalOf(projectBefore)
  const next = proposalOf(project)
  const isFree = (field: Exclude<keyof typeof next, 'dayRate'>) =>
    !form[field] || form[field] === before[field]
  const { amount, type } = form.rate ?? {}
  const isRateFree = type === 'daily' && (!amount || amount === before.dayRate)
  return {
    linkedProjectId: project?.id ?? null,
    ...(next.name && isFree('name') && { name: next.name }),
    ...(project && isFree('productionCompany') && { productionCompany: next.productionCompany }),
    ...(next.role && isFree('role') && withRole(next.role, form)),
    // Day rates of the crew are in the money of the budget.
    ...(next.dayRate &&
      isRateFree && { rate: { ...form.rate, amount: next.dayRate, currency: getUserCurrency() } }),
    ...(next.startDate && isFree('startDate') && { startDate: next.startDate }),
    ...(next.endDate && isFree('endDate') && { endDate: next.endDate }),
  }
}

/** A role with the level that its agreement gives it, as long as nobody has chosen another one. */
export function withRole(role: string, form: SheetFields): Partial<SheetFields> {
  const builtIn = findBuiltInAgreement(form.agreementId)
  const isProposed = !form.payLevel || form.payLevel === levelOfRole(builtIn, form.role)
  const payLevel = levelOfRole(builtIn, role)
  return { role, ...(isProposed && payLevel !== (form.payLevel ?? '') && { payLevel }) }
}

/** Stores a new timesheet. Who begins that of a project on two devices, without a network, has one, with the hours of both. */
export function addSheet(fields: SheetFields): TimesheetProject {
  const { linkedProjectId, name } = fields
  const id = linkedProjectId
    ? freeId(timesheetProjects, `timesheet ${actingUid()} ${linkedProjectId} ${name}`)
    : undefined
  return addRecord(timesheetProjects, { ...fields, id, created_at: nowIso() })
}

/** A new weekly rate covers the hours that its agreement names, until somebody says otherwise. */
export function newRateOf({ rate, agreementId }: SheetFields): SheetFields['rate'] {
  const covers = rate?.type === 'weekly' && findBuiltInAgreement(agreementId)?.weekRateCovers
  return covers && rate.coversHours === undefined ? { ...rate, coversHours: covers } : rate
}

/** The timesheet as a form with these rules says it. How far its weeks are is none of that. */
export function fieldsOfSheet({ handedInWeeks: _, ...form }: SheetFields, rules: RateRules): SheetFields {
  const { offDayRatePercent, mileageRate, vacationEntitlement, travelDayRules } = rules
  const { agreementId = noAgreement, conditions } = form
  return {
    ...form,
    conditions: {
      ...conditions,
      offDayRatePercent,
      mileageRate,
      vacationEntitlement,
      travelDayRules: [...travelDayRules],
    },
    ...(agreementId === noAgreement && { customAgreementConfig: configOfRules(rules) }),
  }
}
