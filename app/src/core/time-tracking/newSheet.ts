import type { TimesheetProject } from '@/data/records/timesheetProjects'
import {
  builtInAgreements,
  configOfRules,
  defaultRateRules,
  findBuiltInAgreement,
  placeOfRegion,
  type RateRules,
  usualBreak,
} from '@/data/time-tracking'
import { getUserCurrency } from '@/shared/utils/currency'

export type SheetFields = Omit<TimesheetProject, 'id'>

export const noAgreement = '__none__'

/** The agreement that usually governs work in a country. */
export const agreementFor = (country: string) =>
  builtInAgreements.find((agreement) => agreement.country === country)?.id ?? noAgreement

/** What a new timesheet begins with. */
export function newSheet(region: string, crewMemberName: string): SheetFields {
  const { country, holidayState } = placeOfRegion(region)
  return {
    name: '',
    country,
    agreementId: agreementFor(country),
    crewMemberName,
    rate: { type: 'daily', currency: getUserCurrency() },
    customAgreementConfig: configOfRules(defaultRateRules),
    conditions: {
      holidayState,
      breakDeduction: usualBreak,
      roundOvertimeUp: false,
    },
  }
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
