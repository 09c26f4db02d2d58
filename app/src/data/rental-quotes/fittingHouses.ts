import { type ProviderPricing, providerPricingSummary } from '@/data/projects'
import type { ParsedRentalQuote } from '@/data/records/project-sections/parsedRentalQuote'
import type { Project } from '@/types'
import { matchQuoteItemsToProject } from './quoteParser'

/** The rental houses of a project whose gear an offer names. First stands the one that most of its lines fit: it has offered. */
export function fittingHouses(
  project: Project,
  { items }: Pick<ParsedRentalQuote, 'items'>,
): ProviderPricing[] {
  const fittingLines = ({ lineItems }: ProviderPricing) =>
    matchQuoteItemsToProject(
      items,
      lineItems.map(({ id, item }) => ({ id, name: item.name, quantity: item.quantity || 1 })),
    ).matches.filter(({ matched }) => matched).length
  return providerPricingSummary(project, {})
    .filter(({ assignment }) => assignment.type === 'rental')
    .map((house) => ({ house, fitting: fittingLines(house) }))
    .filter(({ fitting }) => fitting)
    .toSorted((one, other) => other.fitting - one.fitting)
    .map(({ house }) => house)
}
