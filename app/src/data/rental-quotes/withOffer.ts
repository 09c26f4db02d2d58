import { mapSuppliers, providerAssignmentKey, rentalPeriodOf } from '@/data/projects'
import type { ParsedRentalQuote } from '@/data/records/project-sections/parsedRentalQuote'
import type { Project, ProviderAssignment } from '@/types'
import { fittingHouses, type KnownHouse } from './fittingHouses'
import { withQuotedPrices } from './withQuotedPrices'

const withSuppliers = (
  project: Project,
  change: (supplier: ProviderAssignment) => ProviderAssignment,
): Project => ({
  ...project,
  categories: mapSuppliers(project.categories, change),
  temporaryGear: mapSuppliers(project.temporaryGear, change),
})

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

const unpriced = ({
  customRate,
  agreedRate,
  agreedDays,
  ...supplier
}: ProviderAssignment): ProviderAssignment => supplier

/**
 * What an offer asks for a day, for each row that it names, and which house it comes from. That one's rows go first, as two
 * houses may supply things of one name.
 */
function readOffer(
  project: Project,
  quote: ParsedRentalQuote,
  knownHouses: readonly KnownHouse[] | undefined,
) {
  const known = dated(project, quote)
  const offer = { rentalStartDate: null, rentalEndDate: null, ...known.offer }
  const houses = fittingHouses(withSuppliers(known.project, unpriced), quote, knownHouses)
  const rates = withQuotedPrices(houses, offer).flatMap(({ lineItems }) =>
    lineItems.flatMap(({ id, offeredDays, pricing: { basePrice: rate } }) =>
      rate ? [[id, { customRate: rate, agreedRate: rate, agreedDays: offeredDays }] as const] : [],
    ),
  )
  return { house: providerAssignmentKey(houses[0]?.assignment), rates: new Map(rates) }
}

/**
 * Keeps what a rental house offers, and writes its prices into the gear list, where the budget, invoices and the dashboard
 * read them. They replace those that the same house has offered before: what others ask stays, and what somebody has typed.
 */
export function withOffer(
  project: Project,
  quote: ParsedRentalQuote | undefined,
  known?: readonly KnownHouse[],
): Project {
  const read = quote ?? project.parsedRentalQuote
  if (!read) return project
  const { house, rates } = readOffer(project, read, known)
  if (!house) return { ...project, parsedRentalQuote: quote }
  const priced = withSuppliers(project, (supplier) => {
    const { type, id, customRate, agreedRate } = supplier
    const isReplaced = customRate === agreedRate && providerAssignmentKey(supplier) === house
    if (type !== 'rental' || (customRate && !isReplaced)) return supplier
    const offered = quote && rates.get(id)
    if (!offered) return customRate ? unpriced(supplier) : supplier
    const { agreedDays, ...price } = offered
    return { ...unpriced(supplier), ...price, ...(agreedDays && { agreedDays }) }
  })
  return { ...priced, parsedRentalQuote: quote }
}

const suppliersIn = ({ categories, temporaryGear }: Project): ProviderAssignment[] =>
  [...categories, ...(temporaryGear ?? [])].flatMap(({ items }) =>
    items.flatMap(({ providerAssignments = [] }) => providerAssignments),
  )

/** Gives rows the price of the kept offer whose house was only chosen after that was read. */
export function withOfferForNew(before: Project, project: Project, known?: readonly KnownHouse[]): Project {
  const present = new Set(suppliersIn(before).map(({ id }) => id))
  const isNew = ({ id, type, customRate }: ProviderAssignment) =>
    type === 'rental' && !customRate && !present.has(id)
  if (!project.parsedRentalQuote || !suppliersIn(project).some(isNew)) return project
  const offered = withOffer(project, project.parsedRentalQuote, known)
  const priced = new Map(suppliersIn(offered).map((supplier) => [supplier.id, supplier]))
  return withSuppliers(project, (supplier) =>
    isNew(supplier) ? (priced.get(supplier.id) ?? supplier) : supplier,
  )
}
