import { mapSuppliers, providerPricingSummary, rentalPeriodOf } from '@/data/projects'
import type { ParsedRentalQuote } from '@/data/records/project-sections/parsedRentalQuote'
import type { Project, ProviderAssignment } from '@/types'
import { withQuotedPrices } from './withQuotedPrices'

const withRates = (
  project: Project,
  rateOf: (supplier: ProviderAssignment) => number | undefined,
): Project => {
  const change = (supplier: ProviderAssignment): ProviderAssignment => {
    const customRate = supplier.type === 'rental' ? rateOf(supplier) : supplier.customRate
    return customRate === supplier.customRate ? supplier : { ...supplier, customRate }
  }
  return {
    ...project,
    categories: mapSuppliers(project.categories, change),
    temporaryGear: mapSuppliers(project.temporaryGear, change),
  }
}

/** The sum of a line is for the days of the offer. Without any days it can't be shared out among them. */
function dated(
  project: Project,
  { rentalStartDate: start, rentalEndDate: end, items, ...offer }: ParsedRentalQuote,
) {
  if (rentalPeriodOf(project).start) return { project, offer: { ...offer, items } }
  return start && end
    ? { project: { ...project, rental_start_date: start, rental_end_date: end }, offer: { ...offer, items } }
    : { project, offer: { ...offer, items: items.map((item) => ({ ...item, lineTotal: null })) } }
}

/** What an offer asks for a day, for each row of a rental house that has no rate. */
function ratesIn(project: Project, quote: ParsedRentalQuote | undefined): ReadonlyMap<string, number> {
  if (!quote) return new Map()
  const known = dated(project, quote)
  const before = providerPricingSummary(known.project, {})
  const open = new Set(
    before.flatMap(({ lineItems }) => lineItems.flatMap(({ id, hasPrice }) => (hasPrice ? [] : id))),
  )
  const priced = withQuotedPrices(before, { rentalStartDate: null, rentalEndDate: null, ...known.offer })
  return new Map(
    priced.flatMap(({ lineItems }) =>
      lineItems.flatMap(({ id, pricing: { basePrice } }) =>
        open.has(id) && basePrice ? [[id, basePrice] as const] : [],
      ),
    ),
  )
}

/**
 * Keeps what a rental house offers, and writes its prices into the gear list, where the budget, invoices and the dashboard
 * read them. The rates of the offer before go with it; what somebody has typed stays.
 */
export function withOffer(project: Project, quote: ParsedRentalQuote | undefined): Project {
  const former = ratesIn(
    withRates(project, () => undefined),
    project.parsedRentalQuote,
  )
  const open = withRates(project, ({ id, customRate }) =>
    former.get(id) === customRate ? undefined : customRate,
  )
  const rates = ratesIn(open, quote)
  const priced = withRates(open, ({ id, customRate }) => rates.get(id) ?? customRate)
  return { ...priced, parsedRentalQuote: quote }
}
