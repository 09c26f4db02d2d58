import { isInUnion } from '@common/unionCountries'
import type { Quote } from '@/data/records/customerQuotes'

/** Outside the EU, with much the same rights for consumers and for what is known of people. */
const neighbours = ['CH', 'GB', 'IS', 'LI', 'NO']
const isEuropean = (country: string) => isInUnion(country) || neighbours.includes(country)

/** Whether a customer has the rights to withdraw and to privacy that quotes name: not where both sides are elsewhere. */
export const followsEuropeanLaw = ({ customerSnapshot }: Quote, sellerCountry = 'DE'): boolean =>
  isEuropean(sellerCountry) || isEuropean(customerSnapshot?.countryCode || sellerCountry)
