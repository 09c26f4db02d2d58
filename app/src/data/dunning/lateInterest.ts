import { isInUnion } from '@common/unionCountries'
import type { CustomerSnapshot } from '@/data/records/invoices'

/** What the law of a seller's country grants where a customer pays late. */
export interface LateInterest {
  /** In percent: on top of the base rate, or all of it where there is none. */
  points: number
  isAboveBase: boolean
  /** Whether a business owes 40 € besides. */
  hasFlatFee: boolean
}

type Rules = Readonly<Record<'business' | 'consumer', LateInterest>>

const german: Rules = {
  business: { points: 9, isAboveBase: true, hasFlatFee: true },
  consumer: { points: 5, isAboveBase: true, hasFlatFee: false },
}

const fixed = (points: number): LateInterest => ({ points, isAboveBase: false, hasFlatFee: false })

const elsewhere: Readonly<Record<string, Rules>> = {
  AT: { business: { points: 9.2, isAboveBase: true, hasFlatFee: true }, consumer: fixed(4) },
  CH: { business: fixed(5), consumer: fixed(5) },
}

/** Within the EU it is much the same everywhere. */
export const knowsLateInterest = (country: string): boolean =>
  isInUnion(country) || Object.hasOwn(elsewhere, country)

export const lateInterestOf = (
  country = 'DE',
  customerType: CustomerSnapshot['customerType'] = 'business',
): LateInterest => {
  const rules = Object.hasOwn(elsewhere, country) ? elsewhere[country] : undefined
  return (rules ?? german)[customerType === 'consumer' ? 'consumer' : 'business']
}
