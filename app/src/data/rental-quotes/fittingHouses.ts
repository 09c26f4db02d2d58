import { type ProviderPricing, providerPricingSummary } from '@/data/projects'
import type { ParsedRentalQuote } from '@/data/records/project-sections/parsedRentalQuote'
import type { Project } from '@/types'
import { matchQuoteItemsToProject } from './quoteParser'

/** A rental house that the user knows. */
export interface KnownHouse {
  id: string
  name: string
}

const wordsOf = (text: string) =>
  ` ${text
    .toLowerCase()
    .replace(/[^\p{L}\d]+/gu, ' ')
    .trim()} `

/** Houses write their name on their offers: "Optik Nord" is "Optik Nord KG", and no gear. */
function readSender({ rentalHouse, unread = [] }: Partial<ParsedRentalQuote>) {
  const lines = [rentalHouse ?? '', ...unread].map(wordsOf)
  return (name = '') => {
    const words = wordsOf(name)
    return words.trim().length > 2 && lines.some((line) => line.includes(words))
  }
}

/**
 * The rental houses of a project that an offer may come from: the one that it names, and none where it names another. Else
 * those whose gear it names, first the one that most of its lines fit.
 */
export function fittingHouses(
  project: Project,
  quote: Pick<ParsedRentalQuote, 'items'> & Partial<ParsedRentalQuote>,
  known: readonly KnownHouse[] = [],
): ProviderPricing[] {
  const fittingLines = ({ lineItems }: ProviderPricing) =>
    matchQuoteItemsToProject(
      quote.items,
      lineItems.map(({ id, item }) => ({ id, name: item.name, quantity: item.quantity || 1 })),
    ).matches.filter(({ matched }) => matched).length
  const houses = providerPricingSummary(project, {}).filter(({ assignment }) => assignment.type === 'rental')
  const isSender = readSender(quote)
  const named = new Set(known.flatMap(({ id, name }) => (isSender(name) ? id : [])))
  // Houses that colleagues have chosen are known to the project alone.
  const isNamedThere = (id: string) => isSender(project.embeddedContacts?.find((one) => one.id === id)?.name)
  const sender = houses.find(
    ({ assignment: { rentalHouseIds = [], _sourceLabel: label } }) =>
      rentalHouseIds.some((id) => named.has(id) || isNamedThere(id)) || isSender(label),
  )
  if (sender || named.size) return sender ? [sender] : []
  return houses
    .map((house) => ({ house, fitting: fittingLines(house) }))
    .filter(({ fitting }) => fitting)
    .toSorted((one, other) => other.fitting - one.fitting)
    .map(({ house }) => house)
}
