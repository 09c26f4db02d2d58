// What a project costs, by the names of its fields. It travels with the budget, which not all members see, and their
// activity masks it. The server takes it out of what earlier versions of the application send to everybody
// (`private.names_rates`).

/** Sections that hold nothing but money. */
export const budgetSections = [
  'budget',
  'billingActuals',
  'billingSettings',
  'rentalBudget',
  'totals',
  'parsedRentalQuote',
] as const

/** What a set of gear costs, in each of its rows. */
export const setPrices = ['_gearSetPricePerDay', '_gearSetPricePerWeek', '_gearSetPricePerMonth'] as const

/** What is paid to those who supply a row, and what was agreed with them. */
export const shareRates = ['customRate', 'agreedRate'] as const

/** What says how much suppliers ask. */
export const supplierPrices = [...shareRates, ...setPrices] as const

/** What a project's insurance tab says in numbers. */
export const insurancePrices = ['ratePercent', 'estimatedValue'] as const

/** What a location costs, in the words of whoever asked there. */
export const locationPrices = ['locationFee', 'deposit', 'insurance'] as const

/** Prices of single rows. */
export const rowPrices = {
  crew: 'dayRate',
  temporaryCrew: 'dayRate',
  embeddedContacts: 'rental_discount_percent',
  vehicles: 'dailyRate',
} as const

export const priceFields: readonly string[] = [
  ...budgetSections,
  ...supplierPrices,
  ...insurancePrices,
  ...locationPrices,
  ...Object.values(rowPrices),
]

/** Numbers, but for what locations cost. */
export type Rate = number | string

/** What single rows cost, by the field that says so and the id of the row. */
export type Rates = Record<string, Record<string, Rate>>
