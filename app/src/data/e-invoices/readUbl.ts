/*
 * Turns a parsed UBL tree into an EInvoiceDocument, for invoices and credit notes alike: readXml
 * sends both root names here, and the two differ mainly in the names of their lines and
 * quantities. readUbl settles the currency first, picks the matching tax total, and takes the
 * remaining fields by path from the root or the monetary totals. Missing elements end as null, 0
 * or a default, and it returns a document for whatever root it gets.
 */
import type { XmlElement } from '@/shared/utils/parseXml'
import {
  type EInvoiceDocument,
  type EInvoiceLineItem,
  type EInvoiceParty,
  isReverseCharge,
} from './eInvoiceDocument'
import { mailOf } from './readCii'
import { dayAt, elementsAt, numberAt, oneLine, periodAt, textAt, textsAt } from './xmlPaths'

/**
 * A scheme without an ID isn't VAT either, so its CompanyID can become the tax number in
 * readParty.
 */
const isVat = (scheme: XmlElement) => textAt(scheme, 'TaxScheme/ID')?.toUpperCase() === 'VAT'

function readParty(party: XmlElement | undefined): EInvoiceParty {
  const at = (field: string) => textAt(party, `PostalAddress/${field}`)
  const street = at('StreetName')
  const postalCode = at('PostalZone')
  const city = at('CityName')
  const country = at('Country/IdentificationCode')
  // One party may have several registrations: the first VAT scheme gives vatId, the first other
  // one gives taxNumber, and either is null when no such scheme exists.
  const schemes = elementsAt(party, 'PartyTaxScheme')
  const place = [postalCode, city].filter(Boolean).join(' ')
  return {
    name: textAt(party, 'PartyName/Name', 'PartyLegalEntity/RegistrationName'),
    address: oneLine([street, at('AdditionalStreetName'), place, country]),
    street,
    postalCode,
    city,
    countryCode: country?.toUpperCase() ?? null,
    email: mailOf(party, 'Contact/ElectronicMail', 'EndpointID'),
    vatId: textAt(schemes.find(isVat), 'CompanyID'),
    taxNumber: textAt(
      schemes.find((scheme) => !isVat(scheme)),
      'CompanyID',
    ),
  }
}

function readLine(line: XmlElement): EInvoiceLineItem {
  // Invoices and credit notes name the quantity differently; the element is fetched for its
  // unitCode attribute, which numberAt doesn't return.
  const [quantity] = ['InvoicedQuantity', 'CreditedQuantity'].flatMap((name) => elementsAt(line, name))
  const rate = textAt(line, 'Item/ClassifiedTaxCategory/Percent')
  // A PriceAmount of 50 for a BaseQuantity of 10 gives 5 per unit. A missing or zero base counts
  // as 1, so nothing is divided by 0.
  return {
    name: textAt(line, 'Item/Name') ?? 'Item',
    quantity: numberAt(line, 'InvoicedQuantity', 'CreditedQuantity') ?? 1,
    unit: quantity?.attributes.unitCode ?? null,
    unitPriceNet: (numberAt(line, 'Price/PriceAmount') ?? 0) / (numberAt(line, 'Price/BaseQuantity') || 1),
    lineNet: numberAt(line, 'LineExtensionAmount') ?? 0,
    taxRatePercent: rate === null ? null : Number(rate) || 0,
  }
}

/**
 * The path must be empty or end in a slash: '' gives "InvoicePeriod/StartDate", 'InvoiceLine/'
 * gives "InvoiceLine/InvoicePeriod/StartDate".
 */
const periodIn = (path: string) => ['StartDate', 'EndDate'].map((edge) => `${path}InvoicePeriod/${edge}`)

/** The way in which public offices and most programs abroad write: OASIS'. */
export function readUbl(root: XmlElement, rawXml: string): EInvoiceDocument | null {
  const currency = textAt(root, 'DocumentCurrencyCode') ?? 'EUR'
  const totals = elementsAt(root, 'TaxTotal')
  const inCurrency = (total: XmlElement) =>
    elementsAt(total, 'TaxAmount')[0]?.attributes.currencyID === currency
  // Tax may be stated again in a second currency. Both the total and the breakdown come from this
  // one element, so their amounts belong together; if no currency matches, the first is taken.
  const taxTotal = totals.find(inCurrency) ?? totals[0]
  const [sums] = elementsAt(root, 'LegalMonetaryTotal')
  const taxBreakdown = elementsAt(taxTotal, 'TaxSubtotal').map((group) => ({
    ratePercent: numberAt(group, 'TaxCategory/Percent') ?? 0,
    basis: numberAt(group, 'TaxableAmount') ?? 0,
    amount: numberAt(group, 'TaxAmount') ?? 0,
    category: textAt(group, 'TaxCategory/ID'),
  }))
  const buyer = readParty(elementsAt(root, 'AccountingCustomerParty/Party')[0])
  // The two totals stand in for each other. With 119 including tax and no payable amount, both are
  // 119; with only 69 payable, both are 69.
  const duePayable = numberAt(sums, 'PayableAmount', 'TaxInclusiveAmount') ?? 0
  // The root name alone decides the type. For the service period, the lines of both kinds form one
  // group, so the span covers all of them, but only if the header has no dates; the delivery day
  // comes last.
  return {
    _format: 'ubl',
    _profile: textAt(root, 'CustomizationID'),
    documentType: root.name === 'CreditNote' ? 'credit_note' : 'invoice',
    seller: readParty(elementsAt(root, 'AccountingSupplierParty/Party')[0]),
    buyer,
    buyerReference: textAt(root, 'BuyerReference'),
    buyerVatId: buyer.vatId,
    invoiceNumber: textAt(root, 'ID'),
    issueDate: dayAt(root, 'IssueDate'),
    dueDate: dayAt(root, 'DueDate', 'PaymentMeans/PaymentDueDate'),
    servicePeriod: periodAt(
      root,
      periodIn(''),
      [...periodIn('InvoiceLine/'), ...periodIn('CreditNoteLine/')],
      ['Delivery/ActualDeliveryDate'],
    ),
    currency,
    lineNetTotal: numberAt(sums, 'LineExtensionAmount') ?? 0,
    taxBasisTotal: numberAt(sums, 'TaxExclusiveAmount') ?? 0,
    taxTotal: numberAt(taxTotal, 'TaxAmount') ?? 0,
    grandTotal: numberAt(sums, 'TaxInclusiveAmount') ?? duePayable,
    prepaid: numberAt(sums, 'PrepaidAmount') ?? 0,
    earlierNumbers: textsAt(root, 'BillingReference/InvoiceDocumentReference/ID'),
    duePayable,
    taxBreakdown,
    reverseCharge: isReverseCharge(taxBreakdown),
    paymentIban: textAt(root, 'PaymentMeans/PayeeFinancialAccount/ID'),
    paymentReference: textAt(root, 'PaymentMeans/PaymentID'),
    lineItems: ['InvoiceLine', 'CreditNoteLine'].flatMap((name) => elementsAt(root, name)).map(readLine),
    notes:
      elementsAt(root, 'Note')
        .map(({ text }) => text.trim())
        .join('\n') || null,
    rawXml,
    validationWarnings: [],
  }
}
