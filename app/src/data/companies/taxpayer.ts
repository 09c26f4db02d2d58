import type { Company } from '@/data/records/companies'

/** Businesses that are nobody but their owner. All others, such as a GbR or a GmbH, pay taxes of their own. */
const isOwner = ({ legalForm }: Company) => ['', 'ek'].includes(legalForm?.toLowerCase() ?? '')

/** The companies that are one taxpayer for VAT together with this one: their sales count as one, and have one return. */
export const taxpayerOf = (company: Company, companies: readonly Company[]): readonly Company[] =>
  isOwner(company) ? companies.filter(isOwner) : [company]
