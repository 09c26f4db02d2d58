import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { rentedRateOf } from '@/data/insurance/rentedRate'
import { bookedDays, comingItems, ownedUnitsOfRow, providerPricingSummary } from '@/data/projects'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { LineInsurance } from '@/data/records/project-sections/budget'
import { type Translate, translatePlural } from '@/i18n'
import { toIsoDay } from '@/shared/utils/dates'
import type { Category, Project } from '@/types'
import { amountOf, isGiven, sumOf } from './amounts'
import type { CrewItem } from './budgetAutoSources'

const atLeastZero = (value: unknown) => Math.max(0, amountOf(value))

export function computeInsuranceCost(row: LineInsurance, rentalTotal: number): number {
  if (row.insuranceMode === 'flat') return atLeastZero(row.insuranceCost)
  const bases: Readonly<Record<string, number>> = {
    purchase: atLeastZero(row.purchaseCost),
    custom: atLeastZero(row.insuredValue),
  }
  const base = bases[row.insuranceBase ?? ''] ?? rentalTotal
  return (base * atLeastZero(row.insurancePercent)) / 100
}

/** Whether a line says what its insurance costs, be it nothing. */
export const hasOwnInsurance = ({ insuranceMode, insuranceCost, insurancePercent }: LineInsurance): boolean =>
  isGiven(insuranceMode === 'flat' ? insuranceCost : insurancePercent)

export interface ProratedPolicy {
  key: string
  provider: string
  policyNumber: string
  annualPremium: number
  amount: number
  /** How many items of the project it covers. */
  itemCount: number
  /** The days, where all items come for some days only; otherwise the policy covers them for the whole shoot. */
  days?: number
}

export interface PolicyProration {
  total: number
  policies: ProratedPolicy[]
  /** The own items whose insurance is in there. */
  coveredIds: ReadonlySet<string>
}

const daysOfYear = 365

/** The dates of the lists in which own items stand, by item; a list without any is there all the time. */
const datesOfOwnGear = (categories: readonly Category[]) =>
  groupBy(
    categories.flatMap((category) => {
      const dates = bookedDays(category)
      return comingItems([category])
        .flatMap(ownedUnitsOfRow)
        .map(([id]) => ({ id, dates }))
    }),
    ({ id }) => id,
  )

/** The share of the year's premiums that falls on the shoot. A policy for several items counts once. */
export function prorateOwnedGearPolicies({
  ownedGear = [],
  categories = [],
  shootDays = 0,
  now = new Date(),
}: {
  ownedGear?: readonly OwnedGearItem[]
  /** The gear list with temporary gear, which counts on its own days. */
  categories?: readonly Category[]
  shootDays?: number
  now?: Date
} = {}): PolicyProration {
  const used = datesOfOwnGear(shootDays > 0 ? categories : [])
  const today = toIsoDay(now)
  const covers = ownedGear.flatMap(({ id, insurance_policies = [] }) => {
    const lists = used.get(id)
    return (lists ? insurance_policies : []).flatMap((policy) => {
      const annualPremium = amountOf(policy.annual_premium)
      // The last day of a policy counts; a date that nobody can read ends nothing.
      const lastDay = toIsoDay(policy.expiry_date)
      if (annualPremium <= 0 || (lastDay && lastDay < today)) return []
      const provider = policy.provider.trim()
      const policyNumber = policy.policy_number.trim()
      const key = policyNumber ? `${provider}|${policyNumber}`.toLowerCase() : `id:${policy.id}`
      return [{ id, key, provider, policyNumber, annualPremium, lists: lists ?? [] }]
    })
  })
  const policies = [...groupBy(covers, ({ key }) => key).values()].flatMap((items): ProratedPolicy[] => {
    const [first] = items
    if (!first) return []
    const { key, provider, policyNumber } = first
    const annualPremium = Math.max(...items.map((item) => item.annualPremium))
    const lists = items.flatMap((item) => item.lists)
    const days = lists.every(({ dates }) => dates.length)
      ? new Set(lists.flatMap(({ dates }) => dates)).size
      : undefined
    const amount = roundMoney((annualPremium * (days ?? shootDays)) / daysOfYear)
    return [{ key, provider, policyNumber, annualPremium, amount, itemCount: items.length, days }]
  })
  const total = roundMoney(sumOf(policies.map(({ amount }) => amount)))
  return { total, policies, coveredIds: new Set(covers.map(({ id }) => id)) }
}

/** What the project's rate makes of the prices of own gear. Whatever has its share of a policy's premium pays that. */
export function ownedInsuranceCost(
  project: Project,
  ownedGear: readonly OwnedGearItem[],
  coveredIds: ReadonlySet<string>,
  /** The rate in percent for projects without one of their own. */
  rateOfAll?: number | null,
): number {
  const { enabled = true, ratePercent } = project.settings?.insuranceSettings?.owned ?? {}
  const rate = enabled ? atLeastZero(ratePercent ?? rateOfAll) : 0
  if (!rate) return 0
  const own = new Set(ownedGear.map(({ id }) => id))
  const prices = providerPricingSummary(project, { ownedGear })
    .filter(({ isOwn }) => isOwn)
    .flatMap(({ lineItems }) => lineItems)
    .filter(({ ownedIds }) => ownedIds.some((id) => own.has(id) && !coveredIds.has(id)))
    .map(({ pricing }) => pricing.finalPrice)
  return roundMoney((sumOf(prices) * rate) / 100)
}

export interface RentedInsurance {
  amount: number
  /** What the rate is of, and how much that is. */
  base: 'value' | 'cost'
  sum: number
  ratePercent: number
}

/**
 * What the project's rate makes of rented gear: of its estimated value, else of what it costs. Houses whose line has an
 * insurance of its own count with that alone, and take their share of the value along.
 */
export function rentedInsuranceCost(
  project: Pick<Project, 'settings'>,
  houses: readonly { cost: number; isInsured: boolean }[],
  rateOfAll?: number | null,
): RentedInsurance | null {
  const rental = project.settings?.insuranceSettings?.rental
  const { enabled = true, estimatedValue } = rental ?? {}
  const open = houses.filter(({ isInsured }) => !isInsured)
  if (!enabled || !open.length) return null
  const openCost = sumOf(open.map(({ cost }) => cost))
  const value = atLeastZero(estimatedValue)
  const rate = rentedRateOf(rental, rateOfAll)
  const allCosts = sumOf(houses.map(({ cost }) => cost))
  const share = allCosts > 0 ? openCost / allCosts : 1
  const sum = roundMoney(value ? value * share : openCost)
  const amount = roundMoney((sum * rate) / 100)
  return amount > 0 ? { amount, base: value ? 'value' : 'cost', sum, ratePercent: rate } : null
}

export type InsuranceByProvider = Partial<Record<'owned' | 'rental' | 'subrental', { amount: number }>>

export function buildInsuranceBudgetRows({
  policyProration,
  rentalDays = 0,
  insuranceByProvider,
  t,
}: {
  policyProration?: PolicyProration
  rentalDays?: number
  insuranceByProvider?: InsuranceByProvider
  t: Translate
}): CrewItem[] {
  const policies = (policyProration?.policies ?? []).map((prorated) => {
    const { provider, policyNumber, amount, days = rentalDays } = prorated
    const policy =
      [provider, policyNumber].filter(Boolean).join(' ') || t('billing.insurance.policyFallback', 'Policy')
    const label = translatePlural(
      'billing.insurance.policyProrated',
      days,
      {
        one: '{policy} · pro-rated over {days} shoot day(s)',
        other: '{policy} · pro-rated over {days} shoot day(s)',
      },
      { policy, days },
    )
    return { label, value: amount, color: '' }
  })
  const byProvider = [
    [t('billing.insurance.owned', 'Owned Gear Insurance'), insuranceByProvider?.owned],
    [t('billing.insurance.rental', 'Rental Insurance'), insuranceByProvider?.rental],
    [t('billing.insurance.subrental', 'Subrental Insurance'), insuranceByProvider?.subrental],
  ] as const
  return [
    ...policies,
    ...byProvider.flatMap(([label, provider]) => {
      const value = amountOf(provider?.amount)
      return value > 0 ? [{ label, value, color: '' }] : []
    }),
  ]
}
