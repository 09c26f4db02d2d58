import { roundMoney } from '../money'
import { grossAmounts } from './grossAmounts'
import {
  applySelections,
  computeQuoteTotals,
  isDecided,
  type OfferedLine,
  type QuoteDeposit,
  type QuoteLine,
  type Selections,
  toInvoiceLine,
} from './quotes'
import { type GlobalDiscount, lineNet } from './totals'

/** What a customer reads of a quote by its link: what the paper shows, and nothing that only the seller may know. */
export interface PublicQuote {
  quoteNumber: string
  language: 'de' | 'en'
  currency: string
  /** The day of the quote ("YYYY-MM-DD"), as all days here. */
  issueDate?: string | undefined
  leistungsdatumStart?: string | undefined
  leistungsdatumEnd?: string | undefined
  projectName?: string | undefined
  publicNotes?: string | undefined
  customerSnapshot: {
    name: string
    contact?: string | undefined
    postalCode: string
    customerType?: 'consumer' | 'business' | undefined
  }
  seller: {
    name: string
    contactPerson?: string | undefined
    /** The seller's address in one line. */
    address?: string | undefined
    email?: string | undefined
    phone?: string | undefined
    privacyUrl?: string | undefined
  }
  /** A quote that is "freibleibend" only names a price: nobody can accept it. */
  bindingMode?: 'binding' | 'freibleibend' | undefined
  taxTreatment?: string | undefined
  /** Says why no tax is charged. */
  taxNote?: string | undefined
  /** Lines show their prices with tax. */
  showsGross?: boolean | undefined
  globalDiscount?: GlobalDiscount | null | undefined
  deposit?: QuoteDeposit | null | undefined
  lineItems: OfferedLine[]
  terms?: { text: string; hash: string; url?: string | undefined } | undefined
  /** What the law wants a consumer to read before they order. */
  consumer?:
    | {
        withdrawalNotice?: string | undefined
        withdrawalForm?: string | undefined
        priceNote?: string | undefined
        paymentMethods?: string[] | undefined
        deliveryLimits?: string | undefined
      }
    | undefined
  longTermWarning?: string | undefined
}

/** A customer's yes or no. */
export interface QuoteAnswer extends Selections {
  answer: 'accepted' | 'declined'
  signerName?: string
  /** The drawn signature, as a data address. */
  signature?: string | null
  /** The hash of the terms to which the customer agreed. */
  termsHash?: string | null
  declineReason?: string
}

export type AnswerProblem = 'freibleibend' | 'undecided' | 'terms' | 'name'

/** Why a quote can't be accepted like this. The page asks before it sends the answer, and the server once more. */
export function answerProblem(
  quote: PublicQuote,
  { answer, signerName, termsHash, ...selections }: QuoteAnswer,
): AnswerProblem | null {
  if (answer === 'declined') return null
  if (quote.bindingMode === 'freibleibend') return 'freibleibend'
  if (!isDecided(quote.lineItems, { options: [], ...selections })) return 'undecided'
  if (quote.terms && termsHash !== quote.terms.hash) return 'terms'
  return signerName?.trim() ? null : 'name'
}

/** What was chosen, without anything that the quote doesn't offer: the same choice is always the same value. */
export function plainSelections({ lineItems }: PublicQuote, selections: Selections): Required<Selections> {
  const chosen = applySelections(lineItems, selections).map(({ id }) => id)
  const taken = lineItems.filter(({ id }) => chosen.includes(id))
  return {
    alternatives: Object.fromEntries(
      taken
        .filter(({ kind }) => kind === 'alternative')
        .map(({ id, alternativeGroupId = '' }) => [alternativeGroupId, id]),
    ),
    options: taken.filter(({ kind }) => kind === 'optional').map(({ id }) => id),
  }
}

/** What the customer would pay for these choices, and what stands beside each line: with tax where the quote shows it. */
export function pricesOf(quote: PublicQuote, selections: Selections) {
  const { showsGross, taxTreatment } = quote
  const amounts = (lines: readonly QuoteLine[]) => {
    const priced = lines.map(toInvoiceLine)
    return showsGross ? grossAmounts(priced, taxTreatment) : priced.map(lineNet)
  }
  const ordered = applySelections(quote.lineItems, selections)
  const totals = computeQuoteTotals(quote, { lineItems: ordered })
  const counted = amounts(ordered)
  // A line that isn't chosen is counted by itself: it is no part of the total.
  const amountOf = new Map(quote.lineItems.map((line) => [line.id, amounts([line])[0] ?? 0]))
  for (const [index, { id }] of ordered.entries()) amountOf.set(id, counted[index] ?? 0)
  const lines = counted.reduce((sum, amount) => sum + amount, 0)
  return {
    ...totals,
    ordered,
    amountOf,
    /** What the discount takes off the whole quote: 0 or a negative amount. */
    discount: roundMoney((showsGross ? totals.total : totals.subtotal) - lines),
  }
}
