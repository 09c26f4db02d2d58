/*
 * Builds the settlement part of the XML: account, tax groups, period, discounts, payment terms and
 * closing sums. The figures come from computeTotals, taxGroupsOf and splitGlobalDiscount as the
 * record has them, and are multiplied by the sign only when written. The same sign tells
 * paymentTerms that it deals with a reversal, so the caller must pass a negative one for those.
 */
import { roundMoney } from '@common/money'
import { computeTotals, lineNet } from '@common/sales/totals'
import type { PaperSeller } from '@/data/records/invoicePapers'
import type { Invoice } from '@/data/records/invoices'
import { formatPdfDate } from '@/shared/utils/paperDates'
import { element } from '@/shared/utils/writeXml'
import type { InvoiceDocument } from '../invoice/invoiceDocument'
import { dateTime, formatZugferdAmount, formatZugferdRate } from './formats'
import { splitGlobalDiscount, taxGroupsOf } from './taxes'

/** The smallest profile has only the account. */
const paymentMeans = (
  { iban = '', bic, accountHolder, companyName, contactPerson }: PaperSeller,
  isBasic: boolean,
) =>
  iban.trim()
    ? element('ram:SpecifiedTradeSettlementPaymentMeans', [
        element('ram:TypeCode', '58'),
        isBasic ? null : element('ram:Information', 'SEPA Credit Transfer'),
        element('ram:PayeePartyCreditorFinancialAccount', [
          element('ram:IBANID', iban.replace(/\s/g, '')),
          isBasic ? null : element('ram:AccountName', accountHolder || companyName || contactPerson),
        ]),
        isBasic
          ? null
          : element('ram:PayeeSpecifiedCreditorFinancialInstitution', [
              element('ram:BICID', bic?.replace(/\s/g, '')),
            ]),
      ])
    : null

/**
 * Each language that contents.language can hold needs an entry here, or taking the words apart in
 * paymentTerms would throw.
 */
const words = {
  de: {
    payBy: 'Zahlbar bis',
    reversed: 'Der Betrag wird erstattet oder verrechnet.',
    atOnce: 'Sofort zahlbar.',
    paid: 'Bezahlt am',
  },
  en: {
    payBy: 'Payable by',
    reversed: 'The amount will be refunded or offset.',
    atOnce: 'Payable at once.',
    paid: 'Paid on',
  },
}

/** The discount for programs that pay early by themselves: "#SKONTO#TAGE=7#PROZENT=2.00#". */
function skontoLine({ skonto }: Invoice): string {
  // Without a discount both values are 0 and no line is written. The negated comparisons also turn
  // away NaN, which "<= 0" would let through, and the product check turns away infinite values.
  const { percent = 0, withinDays = 0 } = skonto ?? {}
  if (!(percent > 0) || !(withinDays > 0) || !Number.isFinite(percent * withinDays)) return ''
  // Part days are cut off, so 10.5 becomes 10. The breaks on both sides keep the line apart from
  // the text before it.
  return `\n#SKONTO#TAGE=${Math.trunc(withinDays)}#PROZENT=${percent.toFixed(2)}#\n`
}

/**
 * Picks the wording in a fixed order: a recorded payment first, then the invoice's own text, then
 * the usual sentence for a reversal, a due date or neither.
 */
function paymentTerms({ invoice, contents }: InvoiceDocument, isReversal: boolean) {
  const language = contents.language ?? 'de'
  const { payBy, reversed, atOnce, paid } = words[language]
  // A paid invoice states only the day of payment. Own text, early payment discount and due date
  // are all passed over by this return.
  if (contents.paidOn) {
    const description = `${paid} ${formatPdfDate(contents.paidOn, language)}.`
    return element('ram:SpecifiedTradePaymentTerms', [element('ram:Description', description)])
  }
  const { dueDate } = invoice
  // A reversal is tested before the due date, so it announces the refund even where the record
  // still has such a date.
  const usual = isReversal ? reversed : dueDate ? `${payBy} ${formatPdfDate(dueDate, language)}.` : atOnce
  // Own text made up of spaces counts as none and falls back to the usual sentence.
  const description = contents.texts?.paymentTerms?.trim() || usual
  return element('ram:SpecifiedTradePaymentTerms', [
    // The breaks around the line for programs belong to it.
    { name: 'ram:Description', attributes: {}, content: description + skontoLine(invoice) },
    dateTime('ram:DueDateDateTime', isReversal ? null : dueDate),
  ])
}

/**
 * The sign turns only the two amounts; percent and tax rate are written as they are. A share with
 * a null percent goes out with its amount alone.
 */
const allowance = (share: ReturnType<typeof splitGlobalDiscount>[number], sign: number) =>
  element('ram:SpecifiedTradeAllowanceCharge', [
    element('ram:ChargeIndicator', [element('udt:Indicator', 'false')]),
    share.percent === null ? null : element('ram:CalculationPercent', formatZugferdRate(share.percent)),
    element('ram:BasisAmount', formatZugferdAmount(share.basis * sign)),
    element('ram:ActualAmount', formatZugferdAmount(share.amount * sign)),
    element('ram:ReasonCode', '95'),
    element('ram:CategoryTradeTax', [
      element('ram:TypeCode', 'VAT'),
      element('ram:CategoryCode', share.code),
      element('ram:RateApplicablePercent', formatZugferdRate(share.rate)),
    ]),
  ])

/** The sums of the invoice, those of the record, turned round on a reversal. */
export function settlement(source: InvoiceDocument, sign: number, isBasic: boolean) {
  const { invoice, contents } = source
  // Two different days are written as a billing period below; a single day is left to the delivery
  // element of the document.
  const { lineItems = [], currency = 'EUR', leistungsdatumStart: start, leistungsdatumEnd: end } = invoice
  const { subtotal, taxAmount, total } = computeTotals(invoice)
  // Computed once for both the single allowances and their total further down, so the two can't
  // drift apart.
  const allowances = splitGlobalDiscount(invoice, contents.seller)
  // All amounts of this block pass through here or through allowance, which apply the sign: on a
  // reversal, a recorded total of -119 is written as 119.00.
  const amount = (name: string, value: number, attributes?: Record<string, string>) =>
    element(name, formatZugferdAmount(value * sign), attributes)
  // Both stay undefined on an invoice that corrects no other.
  const { invoiceNumber, invoiceDate } = contents.corrects ?? {}
  // In the closing sums, a payment moves the whole total to the prepaid amount: 119 paid gives
  // 119.00 prepaid and 0.00 due, while the grand total stays 119.00. Unpaid, the prepaid element
  // is missing and the total is due.
  return element('ram:ApplicableHeaderTradeSettlement', [
    element('ram:InvoiceCurrencyCode', currency),
    paymentMeans(contents.seller ?? {}, isBasic),
    ...taxGroupsOf(invoice, contents).map(({ code, rate, basis, tax, reason }) =>
      element('ram:ApplicableTradeTax', [
        amount('ram:CalculatedAmount', tax),
        element('ram:TypeCode', 'VAT'),
        element('ram:ExemptionReason', reason),
        amount('ram:BasisAmount', basis),
        element('ram:CategoryCode', code),
        element('ram:RateApplicablePercent', formatZugferdRate(rate)),
      ]),
    ),
    start && end && start !== end
      ? element('ram:BillingSpecifiedPeriod', [
          dateTime('ram:StartDateTime', start),
          dateTime('ram:EndDateTime', end),
        ])
      : null,
    ...allowances.map((share) => allowance(share, sign)),
    paymentTerms(source, sign < 0),
    element('ram:SpecifiedTradeSettlementHeaderMonetarySummation', [
      amount(
        'ram:LineTotalAmount',
        lineItems.reduce((sum, line) => sum + lineNet(line), 0),
      ),
      allowances.length
        ? amount(
            'ram:AllowanceTotalAmount',
            roundMoney(allowances.reduce((sum, share) => sum + share.amount, 0)),
          )
        : null,
      amount('ram:TaxBasisTotalAmount', subtotal),
      amount('ram:TaxTotalAmount', taxAmount, { currencyID: currency }),
      amount('ram:GrandTotalAmount', total),
      contents.paidOn ? amount('ram:TotalPrepaidAmount', total) : null,
      amount('ram:DuePayableAmount', contents.paidOn ? 0 : total),
    ]),
    element('ram:InvoiceReferencedDocument', [
      element('ram:IssuerAssignedID', invoiceNumber),
      invoiceNumber ? dateTime('ram:FormattedIssueDateTime', invoiceDate, 'qdt') : null,
    ]),
  ])
}
