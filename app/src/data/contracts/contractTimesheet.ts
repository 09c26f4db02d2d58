import type { Contract, ContractCompensation } from '@/data/records/contracts'
import type {
  CustomAgreementConfig,
  LumpSum,
  OvertimeTier,
  TimesheetProject,
} from '@/data/records/timesheetProjects'
import { lumpSumShare, placeOfRegion, shortestBreak } from '@/data/time-tracking'
import { isEqual } from '@/shared/utils/difference'
import { stableId } from '@/shared/utils/stableId'
import { contractCurrency, paidDays } from './contractRules'
import { deriveTariffTimesheetSettings, resolveContractTariff } from './contractTariffExtensions'

/** The id of a contract's timesheet, equal on all devices of a person, however many of them make it. */
export const timesheetIdOf = ({ id }: Pick<Contract, 'id'>): string => stableId(`contract:${id}`)

/** Whether a contract still has the working time of its agreement; then the agreement decides about all else too. */
export function followsTariff({
  tariffId,
  formData,
}: Pick<Contract, 'tariffId'> & { formData: { compensation: ContractCompensation } }): boolean {
  if (!resolveContractTariff(tariffId).agreement) return false
  const { compensation } = formData
  // What has come from the server has its fields in another order.
  return Object.entries(deriveTariffTimesheetSettings(tariffId)).every(([field, value]) =>
    isEqual(value, compensation[field as keyof ContractCompensation]),
  )
}

/** The surcharges of the 11th, the 12th and all later hours of a day, as far as they are above a standard one. */
function tiersOf({ overtimeSurcharges, standardDailyHours = 10 }: ContractCompensation): OvertimeTier[] {
  const { hour11 = 25, hour12 = 50, hour13Plus = 100 } = overtimeSurcharges ?? {}
  const hours: [number, number | null, number][] = [
    [10, 11, hour11],
    [11, 12, hour12],
    [12, null, hour13Plus],
  ]
  return hours
    .filter(([, upTo]) => upTo === null || upTo > standardDailyHours)
    .map(([from, upToHours, surchargePercent]) => ({
      afterHours: Math.max(from, standardDailyHours),
      upToHours,
      surchargePercent,
    }))
}

/** The sum that a contract pays for all of its days together. */
export function lumpSumOfContract({ formData }: Pick<Contract, 'formData'>): LumpSum | undefined {
  const { compensation, duration } = formData
  const { compensationType, lumpSumKind, lumpSumTotal } = compensation
  if (compensationType !== 'lumpSum' || lumpSumKind === 'daily' || !lumpSumTotal) return undefined
  const dates = duration.daySchedule.map(({ date }) => date).toSorted()
  return { sum: lumpSumTotal, days: paidDays(formData) || 1, lastDay: dates.at(-1) ?? duration.endDate }
}

function rateOf(contract: Pick<Contract, 'formData'>): number {
  const { compensationType, lumpSumTotal = 0, dayRate = 0 } = contract.formData.compensation
  const lumpSum = lumpSumOfContract(contract)
  if (lumpSum) return lumpSumShare(lumpSum)
  return compensationType === 'lumpSum' ? lumpSumTotal : dayRate
}

/** The timesheet that pays what a signed contract says. `region` is where its person lives, such as "de-by". */
export function timesheetOfContract(contract: Contract, region: string): TimesheetProject {
  const { formData, projectId, tariffId, contractorUid } = contract
  const { producer, contractor, subject, duration, compensation } = formData
  const { agreement } = resolveContractTariff(tariffId)
  const { country, holidayState } = placeOfRegion(region, agreement)
  // A lump sum has the journeys in it, also where it is paid by the day.
  const isLumpSum = compensation.compensationType === 'lumpSum'
  const breakMinutes = compensation.breakIncluded ? 0 : (compensation.breakMinutes ?? 45)
  const customAgreementConfig: CustomAgreementConfig = {
    standardDailyHours: compensation.standardDailyHours ?? 10,
    overtimeTiersDaily: compensation.overtimeSurcharges ? tiersOf(compensation) : [],
    secondDayAfterHours: compensation.secondDayAfterHours ?? null,
  }
  return {
    id: timesheetIdOf(contract),
    name: subject.projectName,
    linkedProjectId: projectId,
    userId: contractorUid ?? undefined,
    country,
    agreementId: followsTariff(contract) ? tariffId : '__none__',
    customAgreementConfig,
    rate: { amount: rateOf(contract), type: 'daily', currency: contractCurrency(formData) },
    lumpSum: lumpSumOfContract(contract),
    conditions: {
      holidayState,
      flatRate: isLumpSum,
      breakDeduction: {
        enabled: !compensation.breakIncluded,
        minutes: compensation.breakMinutes ?? 45,
        afterHours: compensation.breakRules?.afterHours ?? 6,
        segmentRule: 'all',
      },
      // Nobody misses a break that wasn't agreed: each day would pay an hour more.
      ...(breakMinutes < shortestBreak && { mealPenalties: false }),
      travelDayRules: isLumpSum
        ? [{ maxHours: null, dayRatePercent: 0 }]
        : [
            { maxHours: compensation.travelDayRules?.halfDayMaxHours ?? 5, dayRatePercent: 50 },
            { maxHours: null, dayRatePercent: 100 },
          ],
    },
    crewMemberName: contractor.name,
    productionCompany: producer.company || producer.name,
    role: subject.position,
    startDate: duration.startDate || null,
    endDate: duration.endDate || null,
  }
}
