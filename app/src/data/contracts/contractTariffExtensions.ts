import type { ContractCompensation, ContractFormData, ContractLanguage } from '@/data/records/contracts'
import { type BuiltInAgreement, findBuiltInAgreement } from '@/data/time-tracking'

export interface ContractTariffExtensions {
  defaultJurisdiction?: Partial<Record<ContractLanguage, string>>
  defaultGoverningLaw?: Partial<Record<ContractLanguage, string>>
  /** Percent. */
  restTimeViolationSurcharge?: number
  breakCancellationSurcharge?: number
}

const law = (de: string, en: string, fr: string, it: string) => ({ de, en, fr, it })

/** Which law a contract names, by the country of its agreement or of the business that sells. */
const byCountry: Record<string, ContractTariffExtensions> = {
  DE: { defaultGoverningLaw: law('deutsches Recht', 'German law', 'droit allemand', 'diritto tedesco') },
  AT: {
    defaultGoverningLaw: law(
      'österreichisches Recht',
      'Austrian law',
      'droit autrichien',
      'diritto austriaco',
    ),
  },
  CH: {
    defaultGoverningLaw: law('schweizerisches Recht', 'Swiss law', 'droit suisse', 'diritto svizzero'),
  },
  FR: { defaultGoverningLaw: law('französisches Recht', 'French law', 'droit français', 'diritto francese') },
  IT: { defaultGoverningLaw: law('italienisches Recht', 'Italian law', 'droit italien', 'diritto italiano') },
}

export const lawOfCountry = (country: string, language: ContractLanguage): string | undefined =>
  byCountry[country]?.defaultGoverningLaw?.[language]

export function resolveContractTariff(tariffId: string): {
  agreement: BuiltInAgreement | undefined
  extensions: ContractTariffExtensions
} {
  const agreement = findBuiltInAgreement(tariffId)
  return { agreement, extensions: byCountry[agreement?.country ?? ''] ?? {} }
}

type Terms = { tariffId: string; language: ContractLanguage }

/**
 * The law and the place that a contract names once it has another agreement or language. What somebody typed stays; so
 * does an empty field, until another agreement proposes something for it.
 */
export function followTerms(
  { governingLaw = '', jurisdiction = '' }: Pick<ContractFormData, 'governingLaw' | 'jurisdiction'>,
  before: Terms,
  after: Terms,
): Pick<ContractFormData, 'governingLaw' | 'jurisdiction'> {
  const old = resolveContractTariff(before.tariffId).extensions
  const now = resolveContractTariff(after.tariffId).extensions
  const follow = (value: string, key: 'defaultGoverningLaw' | 'defaultJurisdiction') => {
    const isProposed = value
      ? Object.values(old[key] ?? {}).includes(value)
      : before.tariffId !== after.tariffId
    return isProposed ? (now[key]?.[after.language] ?? '') : value
  }
  return {
    governingLaw: follow(governingLaw, 'defaultGoverningLaw'),
    jurisdiction: follow(jurisdiction, 'defaultJurisdiction'),
  }
}

/** The working time that an agreement gives a contract. */
export function deriveTariffTimesheetSettings(tariffId: string): ContractCompensation {
  const { agreement, extensions } = resolveContractTariff(tariffId)
  return deriveWorkingTime(agreement, extensions)
}

type Rules = Pick<
  BuiltInAgreement,
  'overtimeTiers' | 'breakRules' | 'standardDailyHours' | 'turnaroundMinHours'
>

export function deriveWorkingTime(
  agreement: Partial<Rules> | undefined,
  extensions: ContractTariffExtensions = {},
): ContractCompensation {
  const tiers = agreement?.overtimeTiers?.daily ?? []
  const reaches = (hour: number) => (upTo: number | null | undefined) =>
    (upTo ?? null) === null || (upTo ?? 0) >= hour
  const find = (after: number, hour: number) =>
    tiers.find((tier) => (tier.afterHours ?? 0) <= after && reaches(hour)(tier.upToHours))
  const eleventh = find(10, 11)?.surchargePercent
  const last = tiers.find((tier) => (tier.afterHours ?? 0) >= 12 || (tier.upToHours ?? null) === null)
  const breakRules = agreement?.breakRules ?? { minBreakMinutes: 45, afterHours: 6 }
  return {
    standardDailyHours: agreement?.standardDailyHours || 10,
    breakMinutes: breakRules.minBreakMinutes || 45,
    breakIncluded: false,
    overtimeSurcharges: {
      hour11: eleventh ?? 25,
      hour12: find(11, 12)?.surchargePercent ?? eleventh ?? 50,
      hour13Plus: last?.surchargePercent ?? 100,
    },
    restTimeViolationPercent: extensions.restTimeViolationSurcharge,
    breakCancellationPercent: extensions.breakCancellationSurcharge,
    turnaroundMinHours: agreement?.turnaroundMinHours || 11,
    breakRules,
  }
}
