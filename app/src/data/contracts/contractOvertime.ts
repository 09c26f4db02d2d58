import type { Contract } from '@/data/records/contracts'
import { type RateRules, readContractConditions, readRateRules } from '@/data/time-tracking'
import { isEqual } from '@/shared/utils/difference'
import { resolveContractTariff } from './contractTariffExtensions'
import { followsTariff, timesheetOfContract } from './contractTimesheet'

export type OvertimeRules = Pick<RateRules, 'standardDailyHours' | 'overtimeTiers' | 'secondDayAfterHours'>

/**
 * How a contract counts overtime, as its timesheet pays it: a contract names the 11th hour and those after it, whatever
 * its standard day is. Null where it says nothing of overtime.
 */
export function overtimeOfContract(contract: Contract): OvertimeRules | null {
  const agreement = followsTariff(contract) ? resolveContractTariff(contract.tariffId).agreement : null
  const conditions = readContractConditions(contract)
  const steps = timesheetOfContract(contract, '').customAgreementConfig?.overtimeTiersDaily
  const overtimeTiers = agreement?.overtimeTiers?.daily ?? steps ?? []
  if (!conditions || !overtimeTiers.length) return null
  return {
    standardDailyHours: conditions.baseHours,
    overtimeTiers,
    secondDayAfterHours: agreement?.secondDayAfterHours ?? conditions.cap,
  }
}

/** The budget's rules with the overtime of a contract; all others stay. */
export const takeContractOvertime = (rateRules: unknown, overtime: OvertimeRules): RateRules => ({
  ...readRateRules(rateRules),
  ...overtime,
})

const overtimeIn = (rules: unknown): OvertimeRules => {
  const { standardDailyHours, overtimeTiers, secondDayAfterHours } = readRateRules(rules)
  return { standardDailyHours, overtimeTiers, secondDayAfterHours }
}

export const countsAlike = (rateRules: unknown, overtime: OvertimeRules): boolean =>
  isEqual(overtimeIn(rateRules), overtimeIn(overtime))
