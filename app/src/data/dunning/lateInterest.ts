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

const fixed = (points: number): LateInterest => ({ points, isAboveBase: false, hasFlatFee: false })

const byCountry: Readonly<Record<string, Rules>> = {
  DE: {
    business: { points: 9, isAboveBase: true, hasFlatFee: true },
    consumer: { points: 5, isAboveBase: true, hasFlatFee: false },
  },
  AT: { business: { points: 9.2, isAboveBase: true, hasFlatFee: true }, consumer: fixed(4) },
  CH: { business: fixed(5), consumer: fixed(5) },
}

/** What each member state grants businesses at least. Of consumers the Union says nothing. */
const inTheUnion: Rules = {
  business: { points: 8, isAboveBase: true, hasFlatFee: true },
  consumer: fixed(0),
}

const unknown: Rules = { business: fixed(0), consumer: fixed(0) }

export function lateInterestOf(
  country = 'DE',
  customerType: CustomerSnapshot['customerType'] = 'business',
): LateInterest {
  const own = Object.hasOwn(byCountry, country) ? byCountry[country] : undefined
  const rules = own ?? (isInUnion(country) ? inTheUnion : unknown)
  return rules[customerType === 'consumer' ? 'consumer' : 'business']
}

export const knowsLateInterest = (
  country: string,
  customerType?: CustomerSnapshot['customerType'],
): boolean => lateInterestOf(country, customerType).points > 0
