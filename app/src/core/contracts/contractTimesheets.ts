import { useMemo } from 'react'
import { getCurrentUid } from '@/data/auth'
import { isSettled, lumpSumOfContract, timesheetIdOf, timesheetOfContract } from '@/data/contracts'
import { type Contract, contracts } from '@/data/records/contracts'
import { customAgreements } from '@/data/records/customAgreements'
import { timeEntries } from '@/data/records/timeEntries'
import {
  type TimesheetConditions,
  type TimesheetProject,
  timesheetProjects,
} from '@/data/records/timesheetProjects'
import { hasFetchedAll } from '@/data/sync/listeners/initialLoads'
import {
  computeEntryEarnings,
  computeProjectEntries,
  earlierRatesUntil,
  lumpSumOf,
  regionOfSheet,
} from '@/data/time-tracking'
import { isEqual } from '@/shared/utils/difference'
import { nowIso } from '@/shared/utils/plain'
import { addRecord, getRecords, updateRecord, useIsDownloaded, useRecords } from '../records'
import { daysOfSheet, getOwnRegion, noAgreement } from '../time-tracking'
import { apart } from './contractStore'

const restsOn = (sheet: TimesheetProject, contract: Contract) =>
  sheet.contractId === contract.id || sheet.id === timesheetIdOf(contract)

/** The timesheet that pays what a contract says; also one that its person has deleted since. */
const findTimesheet = (contract: Contract) =>
  getRecords(timesheetProjects).find((sheet) => restsOn(sheet, contract))

/** What the person at this device has signed, and is paid for. */
function ownContracts(): Contract[] {
  const uid = getCurrentUid()
  // On a new device the timesheets may still be on their way, with what their person has changed there.
  if (!uid || !hasFetchedAll(uid)) return []
  return getRecords(contracts).filter(
    (contract) =>
      contract.contractorUid === uid && !contract.formData.order && !contract.deleted && isSettled(contract),
  )
}

/** Signed contracts of the person at this device that no timesheet pays yet. */
export const unpaidContracts = (): Contract[] => ownContracts().filter((contract) => !findTimesheet(contract))

/** What a contract says, with the public holidays that its timesheet has already: it names no region itself. */
const termsOf = (contract: Contract, own?: TimesheetProject) =>
  timesheetOfContract(contract, (own && regionOfSheet(own)) || getOwnRegion())

/** Rates of before hold until the first day of a contract, which names one for all of its days. */
function earlierRatesOf(own: TimesheetProject, { lumpSum, startDate }: TimesheetProject) {
  const { earlierRates = [] } = own
  // One sum pays all days, also those of before.
  if (lumpSum) return []
  const isWithin = !!startDate && earlierRates.some(({ until }) => until >= startDate)
  return isWithin ? earlierRatesUntil(own, startDate) : earlierRates
}

/** Conditions of a timesheet with those of a contract, which never says whether each stretch of work needs a break. */
function withAgreed(own: TimesheetConditions = {}, agreed: TimesheetConditions = {}): TimesheetConditions {
  const segmentRule = own.breakDeduction?.segmentRule ?? 'all'
  return { ...own, ...agreed, breakDeduction: { ...agreed.breakDeduction, segmentRule } }
}

/** A timesheet with the terms of a contract. What its person calls it, and rules that no contract names, stay. */
function withTerms(own: TimesheetProject, contract: Contract): TimesheetProject {
  const terms = termsOf(contract, own)
  const { id: _, name, conditions, ...agreed } = terms
  return {
    ...own,
    ...agreed,
    earlierRates: earlierRatesOf(own, terms),
    name: own.name || name,
    conditions: withAgreed(own.conditions, conditions),
    contractId: contract.id,
  }
}

/**
 * Whether no day that was noted so far would be paid otherwise, nor by the time that somebody corrects a week that
 * production has.
 */
function paysTheSame(own: TimesheetProject, contract: Contract): boolean {
  const days = daysOfSheet(own.id)
  if (!days.length) return true
  const payBy = (terms: TimesheetProject) => {
    const sheet = { ...terms, handedInWeeks: [] }
    return computeProjectEntries([sheet], days, getRecords(customAgreements)).map((day) =>
      computeEntryEarnings(day, sheet),
    )
  }
  return isEqual(payBy(own), payBy(withTerms(own, contract)))
}

/** The timesheets that somebody keeps for the project already, without a contract so far. */
const ownTimesheets = ({ projectId }: Contract) =>
  getRecords(timesheetProjects)
    .filter(({ linkedProjectId, deleted }) => linkedProjectId === projectId && !deleted)
    .filter((sheet) => !getRecords(contracts).some((contract) => restsOn(sheet, contract)))
    .toSorted((a, b) => (a.created_at ?? '').localeCompare(b.created_at ?? '') || a.id.localeCompare(b.id))

/** Of several, the one whose days the contract pays as they are, else one without days. The first one asks. */
function findOwnTimesheet(contract: Contract): TimesheetProject | undefined {
  const own = ownTimesheets(contract)
  const fitting = own.filter((sheet) => paysTheSame(sheet, contract))
  return fitting.find(({ id }) => daysOfSheet(id).length) ?? fitting[0] ?? own[0]
}

const joinTimesheet = (own: TimesheetProject, contract: Contract) =>
  updateRecord(timesheetProjects, own.id, (sheet) => withTerms(sheet, contract), apart)

/** `other` is a timesheet that somebody has for the same job already. */
const addTimesheet = (contract: Contract, other?: TimesheetProject) =>
  addRecord(timesheetProjects, { ...termsOf(contract, other), created_at: nowIso() }, apart)

/** What days are paid: so much each, or one sum for all of them. */
export interface AgreedPay {
  amount: number
  days?: number
}

const payOf = ({ rate, lumpSum }: Pick<TimesheetProject, 'rate' | 'lumpSum'>): AgreedPay =>
  lumpSum ? { amount: lumpSum.sum, days: lumpSum.days } : { amount: rate?.amount ?? 0 }

/**
 * Timesheets that older versions have made know only what one day has of a lump sum. Where the days have moved, and the
 * contract was signed anew, another day is the last one.
 */
function keepLumpSums(): void {
  for (const contract of ownContracts()) {
    const lumpSum = lumpSumOfContract(contract)
    const sheet = lumpSum && findTimesheet(contract)
    if (!sheet || !lumpSumOf({ ...sheet, lumpSum }) || isEqual(sheet.lumpSum, lumpSum)) continue
    const isOfEarlier = contract.signedVersions?.some((earlier) =>
      isEqual(lumpSumOfContract(earlier), sheet.lumpSum),
    )
    if (!sheet.lumpSum || (isOfEarlier && isEqual(payOf(sheet), payOf({ lumpSum }))))
      updateRecord(timesheetProjects, sheet.id, { lumpSum }, apart)
  }
}

/**
 * Older versions took an agreement that had come from another device for rules of the contract's own: its timesheet paid
 * no nights, Sundays and holidays. Whoever has set rules by hand has more of them there.
 */
function giveAgreements(): void {
  for (const contract of ownContracts()) {
    const sheet = findTimesheet(contract)
    const { agreementId, customAgreementConfig } = termsOf(contract)
    const isLost = sheet?.agreementId === noAgreement && agreementId !== noAgreement
    // Terms that were signed anew are offered.
    if (!isLost || contract.signedVersions?.length) continue
    if (isEqual(sheet.customAgreementConfig, customAgreementConfig))
      updateRecord(timesheetProjects, sheet.id, { agreementId }, apart)
  }
}

/**
 * Older versions paid an hour for a missed break each day also where the contract has none, and took other money for euros.
 * Whoever has set breaks by hand, or said whether a missed one is paid, keeps that.
 */
function giveBreakAndCurrency(): void {
  for (const contract of ownContracts()) {
    const sheet = findTimesheet(contract)
    if (!sheet) continue
    const { rate, conditions: agreed } = termsOf(contract, sheet)
    const { conditions } = sheet
    const isUndecided = agreed?.mealPenalties === false && conditions?.mealPenalties === undefined
    if (isUndecided && isEqual(conditions?.breakDeduction, agreed.breakDeduction)) {
      const mealPenalties = agreed.mealPenalties
      updateRecord(timesheetProjects, sheet.id, { conditions: { ...conditions, mealPenalties } }, apart)
    }
    if (rate?.currency !== 'EUR' && isEqual(sheet.rate, { ...rate, currency: 'EUR' }))
      updateRecord(timesheetProjects, sheet.id, { rate }, apart)
  }
}

/** What decides about hours and journeys beside the rate, as far as contracts name it. */
const rulesOf = ({ agreementId, customAgreementConfig, conditions = {} }: TimesheetProject) => {
  const { flatRate, breakDeduction = {}, travelDayRules } = conditions
  const { segmentRule: _, ...breaks } = breakDeduction
  return { agreementId, customAgreementConfig, flatRate, breaks, travelDayRules }
}

export interface RenewedPay {
  before: AgreedPay
  after: AgreedPay
  /** False where only the rules for hours and journeys are others. */
  hasOtherPay: boolean
  /** Pays the days as the contract says. Undefined where it has to be known from which day on another day rate holds. */
  take?: () => void
}

/** Says where a contract was signed anew on other terms, and its timesheet pays by those that were agreed before. */
export function renewedPayOf(sheet: TimesheetProject): RenewedPay | null {
  const contract = ownContracts().find((one) => findTimesheet(one)?.id === sheet.id)
  if (!contract?.signedVersions?.length) return null
  const terms = termsOf(contract, sheet)
  const earlier = contract.signedVersions.map(({ formData, tariffId }) =>
    termsOf({ ...contract, formData, tariffId }),
  )
  const own = { ...sheet, lumpSum: lumpSumOf(sheet) }
  /** Whoever has set something else by hand keeps it. */
  const isRenewed = (read: (terms: TimesheetProject) => unknown) =>
    !isEqual(read(own), read(terms)) && earlier.some((one) => isEqual(read(one), read(own)))
  const hasOtherPay = isRenewed(payOf)
  if (!hasOtherPay && !isRenewed(rulesOf)) return null
  const before = payOf(own)
  const after = payOf(terms)
  const { rate, lumpSum, agreementId, customAgreementConfig, conditions } = terms
  const take = () =>
    void updateRecord(
      timesheetProjects,
      sheet.id,
      (current) => ({
        ...current,
        ...(hasOtherPay && { rate: { ...current.rate, ...rate }, lumpSum, earlierRates: [] }),
        agreementId,
        customAgreementConfig,
        conditions: withAgreed(current.conditions, conditions),
      }),
      apart,
    )
  return { before, after, hasOtherPay, ...((!hasOtherPay || before.days || after.days) && { take }) }
}

/**
 * Gives each signed contract its timesheet, once: the one that its person keeps already, unless days there would be paid
 * otherwise. Then that timesheet asks.
 */
export function addContractTimesheets(): void {
  for (const contract of unpaidContracts()) {
    const own = findOwnTimesheet(contract)
    if (!own) addTimesheet(contract)
    else if (paysTheSame(own, contract)) joinTimesheet(own, contract)
  }
  keepLumpSums()
  giveAgreements()
  giveBreakAndCurrency()
}

export interface ContractQuestion {
  position: string
  days: number
  /** Says whether the contract pays the days that are noted; else it gets a timesheet of its own. */
  answer: (paysThem: boolean) => void
}

/** The contract of which nobody knows whether it pays the days of this timesheet, too. */
export function contractQuestionOf(sheet: TimesheetProject): ContractQuestion | null {
  const contract = unpaidContracts().find((one) => findOwnTimesheet(one)?.id === sheet.id)
  if (!contract || paysTheSame(sheet, contract)) return null
  return {
    position: contract.formData.subject.position,
    days: daysOfSheet(sheet.id).length,
    answer: (paysThem) => void (paysThem ? joinTimesheet(sheet, contract) : addTimesheet(contract, sheet)),
  }
}

/** What the contracts leave to the person of a timesheet. */
export function useContractQuestions(sheet: TimesheetProject) {
  const all = useRecords(contracts)
  const sheets = useRecords(timesheetProjects)
  const days = useRecords(timeEntries)
  // Nobody is asked before all records are here, and the last of them says nothing of that.
  const isDownloaded = useIsDownloaded()
  // biome-ignore lint/correctness/useExhaustiveDependencies: the questions are read from these records
  return useMemo(() => {
    return { question: contractQuestionOf(sheet), renewed: renewedPayOf(sheet) }
  }, [sheet, all, sheets, days, isDownloaded])
}

/** The timesheet of the person at this device that rests on the contract. */
export const useTimesheetOf = (contract: Contract): TimesheetProject | undefined =>
  useRecords(timesheetProjects).find((sheet) => !sheet.deleted && restsOn(sheet, contract))
