import { toInvoiceLine } from '@common/sales/quotes'
import { type Issuer, type MissingOfIssuer, missingOfIssuer } from '@/data/companies'
import { freeLinesOf, isSoldAtHome } from '@/data/invoices'
import type { Quote } from '@/data/records/customerQuotes'
import { isOnQuote } from './crewLines'
import { followsEuropeanLaw } from './legal/followsEuropeanLaw'
import { gapsInTerms } from './terms'

/** What is missing in a quote, and where it is written: there, or in the settings of the business. */
export interface MissingInQuote {
  what:
    | 'customer'
    | 'lines'
    | 'lineText'
    /** Somebody of the crew has no day rate so far. */
    | 'dayRate'
    | 'customerVatId'
    /** A private customer always pays tax. */
    | 'consumerWithoutTax'
    | MissingOfIssuer
    | 'register'
    /** The terms name something that the quote does not say. */
    | 'terms'
    | 'privacyUrl'
  place: 'customer' | 'lines' | 'tax' | 'seller' | 'terms'
  /** What stands open in the terms, in its braces. */
  gaps?: readonly string[]
}

/** Legal forms that stand in a register, which papers have to name. */
const registered = ['ek', 'ohg', 'kg', 'ug', 'gmbh', 'ag', 'ev']

/** Ids of the texts of a quote. Invoices and confirmations have them as lines that cost nothing. */
export const textIdsOf = ({ lineItems = [] }: Pick<Quote, 'lineItems'> = {}): ReadonlySet<string> =>
  new Set(lineItems.flatMap(({ id, kind }) => (kind === 'freetext' ? id : [])))

/** The lines that a customer would get for nothing, options and choices among them. */
export function freeLinesOfQuote({ lineItems = [] }: Pick<Quote, 'lineItems'>) {
  const sold = lineItems.filter(({ kind }) => kind !== 'freetext' && kind !== 'subtotal')
  return freeLinesOf({ lineItems: sold.map(toInvoiceLine) })
}

/** What a quote needs before it can get its number. Its terms are a record of their own: hand in their text. */
export function whatIsMissingInQuote(quote: Quote, issuer: Issuer, terms = ''): MissingInQuote[] {
  const { customerSnapshot: customer = {}, lineItems = [], crewLines = [], taxTreatment } = quote
  const isConsumer = customer.customerType === 'consumer'
  const isReverse = taxTreatment === 'reverse_charge'
  const positions = lineItems.filter(({ kind }) => kind !== 'subtotal')
  const missing: [boolean, MissingInQuote['what'], MissingInQuote['place']][] = [
    [!customer.name?.trim(), 'customer', 'customer'],
    [!positions.some(({ kind }) => kind !== 'freetext'), 'lines', 'lines'],
    [positions.some(({ description }) => !description?.trim()), 'lineText', 'lines'],
    [crewLines.some((crew) => crew.dayRate === undefined && isOnQuote(quote, crew)), 'dayRate', 'lines'],
    [isReverse && isConsumer, 'consumerWithoutTax', 'tax'],
    // At home the buyer seldom owes the tax. Whoever sends the quote is asked about that instead.
    [
      isReverse && !isConsumer && !isSoldAtHome(quote, issuer.countryCode) && !customer.ustIdNr?.trim(),
      'customerVatId',
      'customer',
    ],
    [registered.includes(issuer.legalForm ?? '') && !issuer.registerNumber, 'register', 'seller'],
    [
      isConsumer && !issuer.privacyUrl && followsEuropeanLaw(quote, issuer.countryCode),
      'privacyUrl',
      'seller',
    ],
  ]
  // What was signed is printed as it was signed.
  const gaps = quote.signatureEnvelope?.status === 'signed' ? [] : gapsInTerms(terms, quote)
  return [
    ...missing.flatMap(([isMissing, what, place]) =>
      isMissing && !(issuer.isAway && place === 'seller') ? { what, place } : [],
    ),
    ...(gaps.length ? [{ what: 'terms' as const, place: 'terms' as const, gaps }] : []),
    ...missingOfIssuer(issuer).map((what) => ({ what, place: 'seller' as const })),
  ]
}
