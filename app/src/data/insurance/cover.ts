import { dayNumber } from '@common/wallTime'
import type { OwnedGearItem } from '@/data/records/ownedGear'

export type InsurancePolicy = NonNullable<OwnedGearItem['insurance_policies']>[number]

/** What needs a person first. */
export const insuranceStatuses = ['expired', 'expiring', 'uninsured', 'insured'] as const
export type InsuranceStatus = (typeof insuranceStatuses)[number]

/** Time enough for a new policy. */
const warningDays = 30

export interface Cover {
  status: InsuranceStatus
  /** The policy that decides: the next to end, or the last that has ended. */
  policy?: InsurancePolicy
  /** The days until the policy ends: 0 on its last day, negative once it is over. Open-ended ones have none. */
  daysLeft?: number
}

/** Whether these policies cover something today. The last day counts; a date that nobody can read covers nothing. */
export function coverOf(policies: readonly InsurancePolicy[] | undefined, today: string): Cover {
  if (!policies?.length) return { status: 'uninsured' }
  const dated = policies
    .map((policy) => ({
      policy,
      daysLeft: policy.expiry_date
        ? dayNumber(policy.expiry_date.slice(0, 10)) - dayNumber(today)
        : Number.POSITIVE_INFINITY,
    }))
    .filter(({ daysLeft }) => !Number.isNaN(daysLeft))
    .sort((a, b) => a.daysLeft - b.daysLeft)
  const next = dated.find(({ daysLeft }) => daysLeft >= 0)
  if (!next) return { status: 'expired', ...dated.at(-1) }
  const { policy, daysLeft } = next
  if (daysLeft === Number.POSITIVE_INFINITY) return { status: 'insured', policy }
  return { status: daysLeft <= warningDays ? 'expiring' : 'insured', policy, daysLeft }
}

export const getInsuranceStatus = (
  { insurance_policies }: Pick<OwnedGearItem, 'insurance_policies'>,
  today: string,
): InsuranceStatus => coverOf(insurance_policies, today).status

/** Whether whatever has this status counts as covered, with its whole value. */
export const isCovered = (status: InsuranceStatus): boolean => status === 'insured' || status === 'expiring'
