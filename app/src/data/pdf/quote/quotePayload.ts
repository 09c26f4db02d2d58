/*
 * Turns a quote into the payload from which the composer of sales papers works; nothing is drawn
 * here. quotePayload joins the totals of the whole quote with its lines, its letter and its
 * deposit. For the lines, linesOf matches the items with the result of amountsOf by index, so both
 * must keep the same order and length. showsGross decides for the line amounts, the unit prices
 * and the payload's flag alike, which keeps them in agreement.
 */
import { grossAmounts } from '@common/sales/grossAmounts'
import { computeQuoteTotals, depositAmount, toInvoiceLine } from '@common/sales/quotes'
import { lineNet } from '@common/sales/totals'
import { resolveConsumerQuoteLegal, resolveQuoteTaxTreatment } from '@/data/quotes/legal'
import type { Quote, QuoteLineItem } from '@/data/records/customerQuotes'
import { formatPdfDate } from '@/shared/utils/paperDates'
import type { Paper } from '../pdfDocument'
import type { ComposerLine, ComposerPayload } from '../sales'
import { commonPayload } from '../sales/adapters/salesRecord'
import { hadFormerHead } from '../sales/formerHead'
import type { QuoteDocument } from './quoteDocument'
import { quoteLanguage, quoteTableLabels, quoteTexts } from './quoteTexts'

/** Consumers read all prices with tax. Others do where the quote says so. */
export const showsGross = (quote: Quote): boolean =>
  resolveConsumerQuoteLegal(quote, null).forceGrossDisplay || quote.displayMode === 'gross'

/**
 * A line without a kind counts as regular, here and wherever the kind is read with a default.
 */
const isRegular = ({ kind = 'regular' }: QuoteLineItem) => kind === 'regular'

/** What each line comes to, as the paper names it; of a subtotal what all counted lines above come to. */
function amountsOf(quote: Quote): number[] {
  const { lineItems = [], taxTreatment = 'standard' } = quote
  const priced = lineItems.map(toInvoiceLine)
  const amounts = (lines: typeof priced) =>
    showsGross(quote) ? grossAmounts(lines, taxTreatment) : lines.map(lineNet)
  // Regular lines are worked out in one call, because rounding with tax has to look at them
  // together: three lines of 0.13 at 19 % come to 0.46, not to three times 0.15.
  const counted = amounts(priced.filter((_, index) => isRegular(lineItems[index] as QuoteLineItem)))
  let sum = 0
  return lineItems.map((line, index) => {
    // The sum isn't set back, so a second subtotal again counts from the first line.
    if (line.kind === 'subtotal') return sum
    if (line.kind === 'freetext') return 0
    // `counted` holds regular lines only, in their order, so each regular line must take exactly
    // one amount from it. A choice is worked out alone and stays out of the sum: net lines of 100,
    // an optional 50 and 20 give a subtotal of 120.
    const amount = isRegular(line) ? counted.shift() : amounts(priced.slice(index, index + 1))[0]
    if (isRegular(line)) sum += amount ?? 0
    return amount ?? 0
  })
}

/**
 * Rounds to four decimals, not to cents, so that less is lost when a price is multiplied: 0.13 at
 * 19 % gives 0.1547.
 */
const gross = (price: number, rate: number) => Math.round(price * (100 + rate) * 100) / 10_000

const isChoice = ({ kind }: QuoteLineItem) => kind === 'alternative' || kind === 'optional'

/** What customers decide on stands below a heading, and so does what follows it. */
function headingOf(
  line: QuoteLineItem,
  before: QuoteLineItem | undefined,
  labels: ReturnType<typeof quoteTableLabels>,
): string | undefined {
  // Only the line directly before is compared, so a run of options or of alternatives in one group
  // has its heading once, at the start. A regular line right after a choice gets the heading that
  // closes the choices.
  const { kind = 'regular', alternativeGroupId } = line
  if (kind === 'alternative')
    return before?.alternativeGroupId === alternativeGroupId ? undefined : labels.alternativesHeader
  if (kind === 'optional') return before?.kind === 'optional' ? undefined : labels.optionsHeader
  return kind === 'regular' && before && isChoice(before) ? labels.includedHeader : undefined
}

function linesOf(quote: Quote): ComposerLine[] {
  const { lineItems = [], taxTreatment = 'standard' } = quote
  const labels = quoteTableLabels(quote.language)
  const amounts = amountsOf(quote)
  // Unit prices get tax added only under the standard treatment; under others they stay as
  // entered, even where the quote shows gross.
  const withTax = showsGross(quote) && taxTreatment === 'standard'
  return lineItems.map((line, index): ComposerLine => {
    const { kind = 'regular', alternativeGroupId = '', lineDiscount } = line
    const { description, quantity, unitPrice, unit, taxRate } = toInvoiceLine(line)
    const heading = headingOf(line, lineItems[index - 1], labels)
    const { type = 'absolute', value = 0 } = lineDiscount ?? {}
    // An absolute discount is an amount like the unit price and gets the same tax; a percentage is
    // the same with or without it. A discount that is missing or 0 ends up as null.
    const price = (amount: number) => (withTax ? gross(amount, taxRate) : amount)
    return {
      kind,
      description,
      quantity,
      unit,
      taxRate,
      alternativeGroupId,
      unitPrice: price(unitPrice),
      lineNet: amounts[index] ?? 0,
      lineDiscount: value > 0 ? { type, value: type === 'percent' ? value : price(value) } : null,
      isAlternative: kind === 'alternative',
      ...(kind === 'alternative' && { badge: labels.alternativeBadge }),
      ...(kind === 'optional' && { badge: labels.optionalBadge }),
      ...(heading && { heading: { name: heading } }),
    }
  })
}

function letterOf(quote: Quote, { t }: Pick<Paper, 't'>) {
  const texts = quoteTexts[quoteLanguage(quote.language)]
  const { name, customerType } = quote.customerSnapshot ?? {}
  const greeting = !name
    ? t('invoice.pdf.greetingFallback', 'Dear Customer,')
    : customerType === 'consumer'
      ? t('invoice.pdf.greetingPerson', 'Dear {name},', { name })
      : t('invoice.pdf.greeting', 'Dear {name} Team,', { name })
  // Public notes that aren't blank take the place of both the greeting and the standard
  // introduction.
  return {
    subject: quote.bindingMode === 'freibleibend' ? texts.freibleibend : '',
    greeting: quote.publicNotes?.trim() ? [quote.publicNotes] : [greeting, texts.intro],
    closing: [],
  }
}

/** What is paid in advance. As long as the customer can choose, nobody knows what a share of the total comes to. */
function depositOf({ deposit, lineItems = [] }: Quote, total: number) {
  const { type, value = 0 } = deposit ?? {}
  const isOpen = lineItems.some(({ kind }) => kind === 'alternative' || kind === 'optional')
  // While choices are open the deposit is passed on as agreed: 30 percent stays a percentage, 500
  // stays an amount. Otherwise it is worked out from the total, and one that comes to 0 is left
  // out.
  if (isOpen && value > 0) return type === 'percent' ? { percent: value } : { amount: value }
  const amount = depositAmount(deposit, total)
  return amount > 0 ? { amount } : null
}

/** Everything that a quote says on paper but for its legal texts. */
export function quotePayload(source: QuoteDocument, paper: Paper): ComposerPayload {
  const { quote, seller, accentColor = null, logo, projectName } = source
  const texts = quoteTexts[quoteLanguage(quote.language)]
  const labels = quoteTableLabels(quote.language)
  // perRate is taken out because its `vat` has to be called `tax` in the payload; the other totals
  // go in under their own names.
  const { perRate, ...totals } = computeQuoteTotals(quote)
  const deposit = depositOf(quote, totals.total)
  const { globalDiscount, contractType = 'mietvertrag' } = quote
  // The document's project name replaces one that the quote may carry, also when there is none:
  // null then overwrites it.
  const record = { ...quote, linkedProjectName: projectName ?? null }
  // Later entries win over those of commonPayload and the totals. The service starts on its start
  // date, else on its end date, else on the day of issue, so a quote with only an end date names
  // that day for both.
  return {
    kind: 'quote',
    hasFormerHead: hadFormerHead(quote.sentAt),
    ...commonPayload({ record, seller, accentColor, logo, letter: letterOf(quote, paper) }),
    ...totals,
    perRate: perRate.map(({ rate, net, vat }) => ({ rate, net, tax: vat })),
    vatExemptionNote: resolveQuoteTaxTreatment(quote, seller.countryCode).exemptionNote,
    discountPercent: globalDiscount?.type === 'percent' ? globalDiscount.value : undefined,
    isGross: showsGross(quote),
    ...(deposit && {
      deposit: { ...deposit, due: formatPdfDate(quote.deposit?.dueDate, paper.locale) },
    }),
    invoice: {
      docKind: paper.t('invoice.pdf.quote', 'Quote'),
      subtitle: `(${texts.contractTypes[contractType]})`,
      invoiceNumber: quote.quoteNumber ?? '',
      issuedAt: quote.issueDate ?? null,
      dueAt: quote.validUntil ?? null,
      customerReference: quote.poNumber ?? null,
      serviceStart: quote.leistungsdatumStart ?? quote.leistungsdatumEnd ?? quote.issueDate ?? null,
      serviceEnd: quote.leistungsdatumEnd ?? null,
    },
    columnTitles: {
      position: labels.no,
      description: labels.description,
      quantity: labels.qty,
      unit: labels.unit,
      unitPrice: labels.unitPrice,
      taxRate: labels.taxRate,
      lineNet: labels.lineTotal,
    },
    lineItems: linesOf(quote),
  }
}
