/*
 * Turns a parsed Facturae tree into one EInvoiceDocument for each invoice in it. readXml asks
 * otherVersionOf first and calls readFacturae only when the version is known, because the paths
 * here hold for those versions. Seller, buyer and signature belong to the whole file and are read
 * once; totals, taxes, dates and lines are read per invoice. A file without invoices gives an
 * empty list, which readXml reports as 'parse-failed'.
 */
import { roundMoney } from '@common/money'
import type { XmlElement } from '@/shared/utils/parseXml'
import type { EInvoiceDocument, EInvoiceLineItem, EInvoiceParty } from './eInvoiceDocument'
import { dayAt, elementsAt, numberAt, oneLine, periodAt, textAt } from './xmlPaths'

/** They are built alike. Others have further fields and other names: nobody guesses what these hold. */
const knownVersions = ['3.2', '3.2.1', '3.2.2']

/** The version of a file that can't be read; nothing where it can. */
export function otherVersionOf(root: XmlElement): string | undefined {
  // A missing version becomes '', which isn't a known one and is returned as such. Callers must
  // therefore compare the result with undefined and not test whether it is truthy.
  const version = textAt(root, 'FileHeader/SchemaVersion') ?? ''
  return knownVersions.includes(version) ? undefined : version
}

/** These files name countries by three letters. Others keep out of the address. */
const countries = new Map(
  'ESP:ES PRT:PT FRA:FR DEU:DE AUT:AT CHE:CH ITA:IT GBR:GB NLD:NL BEL:BE LUX:LU IRL:IE DNK:DK SWE:SE POL:PL USA:US'
    .split(' ')
    .map((pair) => pair.split(':') as [string, string]),
)

function readParty(party: XmlElement | undefined): EInvoiceParty {
  // A party is either a company or a person. Putting both lists together takes whichever is there,
  // the company first; the address below is chosen in the same way.
  const entity = [...elementsAt(party, 'LegalEntity'), ...elementsAt(party, 'Individual')][0]
  const person = ['Name', 'FirstSurname', 'SecondSurname'].map((field) => textAt(entity, field))
  const place = [...elementsAt(entity, 'AddressInSpain'), ...elementsAt(entity, 'OverseasAddress')][0]
  const street = textAt(place, 'Address')
  // Abroad both stand in one field.
  const [, code = null, town = null] =
    /^(\S*\d\S*)\s+(.+)$/.exec(textAt(place, 'PostCodeAndTown') ?? '') ?? []
  // "1000-001 Lisboa" is split into the code "1000-001" and the town "Lisboa". The first word must
  // hold a digit: "Lisboa" alone doesn't match, so the code stays null and the whole text serves
  // as the city.
  const postalCode = textAt(place, 'PostCode') ?? code
  const city = textAt(place, 'Town') ?? town ?? textAt(place, 'PostCodeAndTown')
  const countryCode = countries.get(textAt(place, 'CountryCode') ?? '') ?? null
  const id = textAt(party, 'TaxIdentification/TaxIdentificationNumber')?.toUpperCase() ?? null
  // Only residents get the prefix: "b12345678" with the code R becomes "ESB12345678", while an ID
  // that already starts with ES, or one of a party from elsewhere, is only put in upper case.
  const isSpanish = textAt(party, 'TaxIdentification/ResidenceTypeCode') === 'R'
  return {
    name: textAt(entity, 'CorporateName') ?? (person.filter(Boolean).join(' ') || null),
    address: oneLine([street, [postalCode, city].filter(Boolean).join(' '), countryCode]),
    street,
    postalCode,
    city,
    countryCode,
    email: textAt(entity, 'ContactDetails/ElectronicMail'),
    vatId: id && isSpanish && !id.startsWith('ES') ? `ES${id}` : id,
    taxNumber: null,
  }
}

/**
 * TotalCost counts only where GrossAmount has no text. A missing rate stays null, unlike the
 * amounts, which become 0.
 */
const readLine = (line: XmlElement): EInvoiceLineItem => ({
  name: textAt(line, 'ItemDescription') ?? 'Item',
  quantity: numberAt(line, 'Quantity') ?? 1,
  unit: null,
  unitPriceNet: numberAt(line, 'UnitPriceWithoutTax') ?? 0,
  lineNet: numberAt(line, 'GrossAmount', 'TotalCost') ?? 0,
  taxRatePercent: numberAt(line, 'TaxesOutputs/Tax/TaxRate'),
})

/** The way in which Spain writes: one file may hold several invoices. */
export function readFacturae(root: XmlElement, rawXml: string): EInvoiceDocument[] {
  // The same two party objects go into every document of the file, so changing one in place would
  // change it for all.
  const seller = readParty(elementsAt(root, 'Parties/SellerParty')[0])
  const buyer = readParty(elementsAt(root, 'Parties/BuyerParty')[0])
  const isSigned = elementsAt(root, 'Signature').length > 0
  return elementsAt(root, 'Invoices/Invoice').map((invoice) => {
    const [sums] = elementsAt(invoice, 'InvoiceTotals')
    // The equivalence surcharge is added to the tax of its group: 21.00 and 5.20 give an amount of
    // 26.20.
    const taxBreakdown = elementsAt(invoice, 'TaxesOutputs/Tax').map((tax) => ({
      ratePercent: numberAt(tax, 'TaxRate') ?? 0,
      basis: numberAt(tax, 'TaxableBase/TotalAmount') ?? 0,
      amount: roundMoney(
        (numberAt(tax, 'TaxAmount/TotalAmount') ?? 0) +
          (numberAt(tax, 'EquivalenceSurchargeAmount/TotalAmount') ?? 0),
      ),
      category: null,
    }))
    const taxBasisTotal = numberAt(sums, 'TotalGrossAmountBeforeTaxes') ?? 0
    const taxTotal = numberAt(sums, 'TotalTaxOutputs') ?? 0
    // The total of the file is what is left after income tax was withheld: the cost is more than that.
    const grandTotal = roundMoney(taxBasisTotal + taxTotal)
    const header = (field: string) => textAt(invoice, `InvoiceHeader/${field}`)
    // Unlike header, this only builds a path, because dayAt and periodAt do the reading
    // themselves.
    const issued = (field: string) => `InvoiceIssueData/${field}`
    // The first instalment alone supplies due date, IBAN and reference; without one, all three are
    // null.
    const [instalment] = elementsAt(invoice, 'PaymentDetails/Installment')
    // The sign of the total decides the type, so a total of 0 is an invoice. With a basis of 1000,
    // tax of 210 and 150 withheld, grandTotal is 1210, while duePayable takes the 1060 that the
    // file states. Series "A" and number "17" make "A-17"; either one alone stands without the
    // dash.
    return {
      _format: 'facturae',
      _profile: textAt(root, 'FileHeader/SchemaVersion'),
      documentType: grandTotal < 0 ? 'credit_note' : 'invoice',
      seller,
      buyer,
      buyerReference: null,
      buyerVatId: buyer.vatId,
      invoiceNumber: [header('InvoiceSeriesCode'), header('InvoiceNumber')].filter(Boolean).join('-') || null,
      issueDate: dayAt(invoice, issued('IssueDate')),
      dueDate: dayAt(instalment, 'InstallmentDueDate'),
      servicePeriod: periodAt(
        invoice,
        [issued('InvoicingPeriod/StartDate'), issued('InvoicingPeriod/EndDate')],
        [issued('OperationDate')],
      ),
      currency: textAt(invoice, issued('InvoiceCurrencyCode')) ?? 'EUR',
      lineNetTotal: numberAt(sums, 'TotalGrossAmount') ?? 0,
      taxBasisTotal,
      taxTotal,
      grandTotal,
      prepaid: numberAt(sums, 'TotalPaymentsOnAccount') ?? 0,
      earlierNumbers: [],
      duePayable: numberAt(sums, 'TotalExecutableAmount', 'InvoiceTotal') ?? grandTotal,
      taxBreakdown,
      reverseCharge: false,
      paymentIban: textAt(instalment, 'AccountToBeCredited/IBAN'),
      paymentReference: textAt(instalment, 'PaymentReconciliationReference'),
      lineItems: elementsAt(invoice, 'Items/InvoiceLine').map(readLine),
      notes: textAt(invoice, 'AdditionalData/InvoiceAdditionalInformation'),
      rawXml,
      validationWarnings: [],
      ...(isSigned && { isSigned }),
    }
  })
}
