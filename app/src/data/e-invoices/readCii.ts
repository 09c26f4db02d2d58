/*
 * Turns the parsed tree of a CrossIndustryInvoice into the flat EInvoiceDocument that the other
 * readers also build, so later steps needn't know the format. readCii first narrows the tree to
 * the agreement, the settlement and its sums, then reads each field by a path relative to one of
 * these. Absent elements travel on as undefined and end as null, 0 or a default, so a sparse
 * invoice still yields a document. Only a missing trade transaction gives null. mailOf is shared
 * with the UBL reader.
 */
import type { XmlElement } from '@/shared/utils/parseXml'
import {
  type EInvoiceDocument,
  type EInvoiceLineItem,
  type EInvoiceParty,
  isReverseCharge,
} from './eInvoiceDocument'
import { dayAt, elementsAt, numberAt, oneLine, periodAt, textAt, textsAt } from './xmlPaths'

/**
 * The scheme must match exactly. The first registration with it counts, and a blank one becomes
 * null.
 */
const registration = (party: XmlElement | undefined, scheme: string) =>
  elementsAt(party, 'SpecifiedTaxRegistration/ID')
    .find(({ attributes }) => attributes.schemeID === scheme)
    ?.text.trim() || null

/**
 * With no party, each lookup finds nothing and all fields come out null, so callers may pass the
 * first of an empty list.
 */
function readParty(party: XmlElement | undefined): EInvoiceParty {
  const at = (field: string) => textAt(party, `PostalTradeAddress/${field}`)
  const street = at('LineOne')
  const postalCode = at('PostcodeCode')
  const city = at('CityName')
  // Joined by a space first, because oneLine puts commas between its parts: "10115" and "Berlin"
  // become "10115 Berlin", and a missing one leaves no stray space.
  const place = [postalCode, city].filter(Boolean).join(' ')
  return {
    name: textAt(party, 'Name'),
    address: oneLine([street, at('LineTwo'), place, at('CountryID')]),
    street,
    postalCode,
    city,
    countryCode: at('CountryID')?.toUpperCase() ?? null,
    email: mailOf(
      party,
      'DefinedTradeContact/EmailURIUniversalCommunication/URIID',
      'URIUniversalCommunication/URIID',
    ),
    vatId: registration(party, 'VA'),
    taxNumber: registration(party, 'FC'),
  }
}

/** Electronic addresses are often numbers: the first that looks like a mailbox counts. */
export const mailOf = (party: XmlElement | undefined, ...paths: string[]): string | null =>
  paths
    .map((path) => textAt(party, path))
    .find((text) => !!text && /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text)) ?? null

function readLine(line: XmlElement): EInvoiceLineItem {
  const price = 'SpecifiedLineTradeAgreement/NetPriceProductTradePrice'
  const settlement = 'SpecifiedLineTradeSettlement'
  // The element itself is needed here, since the unit is an attribute and numberAt gives only the
  // number in the text.
  const [quantity] = elementsAt(line, 'SpecifiedLineTradeDelivery/BilledQuantity')
  // Read as text to tell a missing rate from an unreadable one: absent stays null, "19.00" becomes
  // 19, and text that is no number becomes 0.
  const rate = textAt(line, `${settlement}/ApplicableTradeTax/RateApplicablePercent`)
  // A ChargeAmount of 250 for a BasisQuantity of 100 gives a unit price of 2.5. A quantity of 0 or
  // none counts as 1, which keeps the division from yielding Infinity or NaN.
  return {
    name: textAt(line, 'SpecifiedTradeProduct/Name') ?? 'Item',
    quantity: numberAt(line, 'SpecifiedLineTradeDelivery/BilledQuantity') ?? 1,
    unit: quantity?.attributes.unitCode ?? null,
    // The price may be that of several.
    unitPriceNet:
      (numberAt(line, `${price}/ChargeAmount`) ?? 0) / (numberAt(line, `${price}/BasisQuantity`) || 1),
    lineNet:
      numberAt(line, `${settlement}/SpecifiedTradeSettlementLineMonetarySummation/LineTotalAmount`) ?? 0,
    taxRatePercent: rate === null ? null : Number(rate) || 0,
  }
}

/** Credit notes of all kinds that EN 16931 knows. */
const creditNoteTypes = new Set(['81', '83', '261', '262', '296', '308', '381', '396', '420', '458', '532'])

/**
 * Gives both ends as plain paths; periodAt sorts the days it finds there, so one end alone still
 * makes a period of a single day.
 */
const periodIn = (settlement: string) =>
  ['Start', 'End'].map((edge) => `${settlement}/BillingSpecifiedPeriod/${edge}DateTime/DateTimeString`)

/** The way in which hybrid invoices write: UN/CEFACT's. */
export function readCii(root: XmlElement, rawXml: string): EInvoiceDocument | null {
  const [trade] = elementsAt(root, 'SupplyChainTradeTransaction')
  // readXml reports this null as 'parse-failed'.
  if (!trade) return null
  const [agreement] = elementsAt(trade, 'ApplicableHeaderTradeAgreement')
  const [settlement] = elementsAt(trade, 'ApplicableHeaderTradeSettlement')
  const [sums] = elementsAt(settlement, 'SpecifiedTradeSettlementHeaderMonetarySummation')
  // Has to be known before the tax total is chosen, as that choice compares currencies.
  const currency = textAt(settlement, 'InvoiceCurrencyCode') ?? 'EUR'
  const taxTotals = elementsAt(sums, 'TaxTotalAmount')
  // The sum of taxes may stand there a second time, in the currency of the tax office.
  const taxTotal = taxTotals.find(({ attributes }) => attributes.currencyID === currency) ?? taxTotals[0]
  // Paths go down child by child, so these are the tax groups of the header alone; those of the
  // lines lie deeper and don't mix in.
  const taxBreakdown = elementsAt(settlement, 'ApplicableTradeTax').map((group) => ({
    ratePercent: numberAt(group, 'RateApplicablePercent') ?? 0,
    basis: numberAt(group, 'BasisAmount') ?? 0,
    amount: numberAt(group, 'CalculatedAmount') ?? 0,
    category: textAt(group, 'CategoryCode'),
  }))
  const buyer = readParty(elementsAt(agreement, 'BuyerTradeParty')[0])
  // The amount due stands in where no grand total is written, and further down the grand total
  // stands in for a missing amount due. With only 119 as grand total, both are 119.
  const grandTotal = numberAt(sums, 'GrandTotalAmount', 'DuePayableAmount') ?? 0
  // A missing type code is looked up as '' and so makes an invoice. For the service period the
  // header's own dates win, then the span over all lines, then the day of delivery.
  return {
    _format: 'cii',
    _profile: textAt(root, 'ExchangedDocumentContext/GuidelineSpecifiedDocumentContextParameter/ID'),
    documentType: creditNoteTypes.has(textAt(root, 'ExchangedDocument/TypeCode') ?? '')
      ? 'credit_note'
      : 'invoice',
    seller: readParty(elementsAt(agreement, 'SellerTradeParty')[0]),
    buyer,
    buyerReference: textAt(agreement, 'BuyerReference'),
    buyerVatId: buyer.vatId,
    invoiceNumber: textAt(root, 'ExchangedDocument/ID'),
    issueDate: dayAt(root, 'ExchangedDocument/IssueDateTime/DateTimeString'),
    dueDate: dayAt(settlement, 'SpecifiedTradePaymentTerms/DueDateDateTime/DateTimeString'),
    servicePeriod: periodAt(
      trade,
      periodIn('ApplicableHeaderTradeSettlement'),
      periodIn('IncludedSupplyChainTradeLineItem/SpecifiedLineTradeSettlement'),
      ['ApplicableHeaderTradeDelivery/ActualDeliverySupplyChainEvent/OccurrenceDateTime/DateTimeString'],
    ),
    currency,
    lineNetTotal: numberAt(sums, 'LineTotalAmount') ?? 0,
    taxBasisTotal: numberAt(sums, 'TaxBasisTotalAmount') ?? 0,
    taxTotal: Number(taxTotal?.text) || 0,
    grandTotal,
    prepaid: numberAt(sums, 'TotalPrepaidAmount') ?? 0,
    earlierNumbers: textsAt(settlement, 'InvoiceReferencedDocument/IssuerAssignedID'),
    duePayable: numberAt(sums, 'DuePayableAmount') ?? grandTotal,
    taxBreakdown,
    reverseCharge: isReverseCharge(taxBreakdown),
    paymentIban: textAt(
      settlement,
      'SpecifiedTradeSettlementPaymentMeans/PayeePartyCreditorFinancialAccount/IBANID',
      'SpecifiedTradeSettlementPaymentMeans/PayeePartyCreditorFinancialAccount/ProprietaryID',
    ),
    paymentReference: textAt(settlement, 'PaymentReference'),
    lineItems: elementsAt(trade, 'IncludedSupplyChainTradeLineItem').map(readLine),
    notes:
      elementsAt(root, 'ExchangedDocument/IncludedNote/Content')
        .map(({ text }) => text.trim())
        .join('\n') || null,
    rawXml,
    validationWarnings: [],
  }
}
