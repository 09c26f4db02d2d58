import { computeTotals, lineNet } from '@common/sales/totals'
import { isInUnion } from '@common/unionCountries'
import { type MissingOfIssuer, missingOfIssuer, vatRatesOf } from '@/data/companies'
import type { CustomerSnapshot, Invoice } from '@/data/records/invoices'
import { customerFields, isCountryCode } from './closedLists'
import { exceedsInvoice } from './creditNotes'
import { deductedIn, downPaymentsLeftIn, isClosingInvoice } from './downPayments'
import { isAbroad } from './intraCommunityKind'
import { openAmountOf } from './openAmount'
import { hasForeignVatId, isSoldAtHome, type TaxDoubt, taxDoubtsOf } from './taxArea'

type Seller = Parameters<typeof missingOfIssuer>[0]

export type Missing =
  | { what: 'customer'; fields: readonly (typeof customerFields)[number][] }
  | { what: 'seller'; parts: readonly MissingOfIssuer[] }
  | { what: 'sellerVatId' | 'customerVatId' }
  | { what: 'invoiceDate' | 'serviceDate' | 'lines' | 'tooMuchCredited' }
  /**
   * `lineId` names the first line without a price, `downPaymentId` what was paid in advance, where that is more than the
   * invoice bills.
   */
  | { what: 'amount'; lineId?: string | undefined; downPaymentId?: string | undefined }
  /** Lines without a text, or of which there is nothing. */
  | { what: 'lineText' | 'lineQuantity'; lineIds: readonly string[] }
  /** Down payments of the order that nobody has paid. */
  | { what: 'unpaidDownPayments'; invoices: readonly Invoice[] }
  /** Those can't be cancelled: a credit note takes back the rest. */
  | { what: 'partlyPaidDownPayments'; invoices: readonly Invoice[] }
  | { what: 'deductions'; invoices: readonly Invoice[] }
  /** Down payments that were cancelled since they were taken off. */
  | { what: 'cancelledDownPayments'; invoices: readonly Invoice[] }

const isBlank = (value: string | null | undefined) => !value?.trim()

const missingOfCustomer = (customer: CustomerSnapshot) =>
  customerFields.filter((field) =>
    field === 'countryCode' ? !isCountryCode(customer.countryCode) : isBlank(customer[field]),
  )

/** Up to this sum, § 33 UStDV lets an invoice leave out whom it is for. */
const mostWithoutCustomer = 250

/**
 * Whether an invoice has to say where its customer is, and does not. An address abroad that was written as a text may
 * have its city in the street.
 */
export function lacksAddress({ total = 0, customerSnapshot = {} }: Invoice): boolean {
  const { street, postalCode, countryCode } = customerSnapshot
  return total > mostWithoutCustomer && (isBlank(street) || (countryCode === 'DE' && isBlank(postalCode)))
}

/** What the tax treatment asks of both sides. */
function missingTaxIds(invoice: Invoice, seller: Seller): Missing[] {
  const { taxTreatment, customerSnapshot: customer = {} } = invoice
  if (taxTreatment !== 'reverse_charge') return []
  // At home the buyer seldom owes the tax. Whoever finalizes is asked about that instead.
  if (isSoldAtHome(invoice, seller.countryCode)) return []
  // Whoever sells from elsewhere has none.
  const needsOwn = isInUnion(seller.countryCode)
  return [
    ...(isBlank(customer.ustIdNr) ? [{ what: 'customerVatId' } as const] : []),
    ...(needsOwn && isBlank(seller.ustIdNr) ? [{ what: 'sellerVatId' } as const] : []),
  ]
}

function missingInLines({ lineItems = [], isCreditNote, ...invoice }: Invoice): Missing[] {
  if (!lineItems.length) return [{ what: 'lines' }]
  const idsOf = (isWrong: (line: (typeof lineItems)[number]) => boolean) =>
    lineItems.filter(isWrong).map(({ id }) => id)
  const nameless = idsOf(({ description }) => isBlank(description))
  const empty = idsOf(({ quantity }) => !quantity)
  const { total } = computeTotals({ lineItems, ...invoice })
  // Who has paid all of an order in advance gets its final invoice as well.
  const [downPaymentId] = deductedIn({ lineItems })
  const lineId = lineItems.find(({ unitPrice }) => !unitPrice)?.id
  const isMeant = (sum: number) => (isCreditNote ? sum < 0 : downPaymentId ? sum >= 0 : sum > 0)
  return [
    ...(nameless.length ? [{ what: 'lineText', lineIds: nameless } as const] : []),
    ...(empty.length ? [{ what: 'lineQuantity', lineIds: empty } as const] : []),
    ...(isMeant(total) ? [] : [{ what: 'amount', lineId, downPaymentId } as const]),
  ]
}

/** Their customer has that money back, or never paid it. */
function cancelledDeductions(invoice: Invoice, invoices: readonly Invoice[]): Missing[] {
  const deducted = new Set(deductedIn(invoice))
  const cancelled = deducted.size
    ? invoices.filter(({ id, status }) => deducted.has(id) && status === 'cancelled')
    : []
  return cancelled.length ? [{ what: 'cancelledDownPayments', invoices: cancelled }] : []
}

/** An order is closed once all that was billed before is paid, and taken off. */
function missingOfOrder(invoice: Invoice, invoices: readonly Invoice[]): Missing[] {
  if (!isClosingInvoice(invoice)) return []
  const before = downPaymentsLeftIn(invoices, invoice.chainId)
  // Of one that was paid in part, a credit note may have taken back the rest.
  const isPaid = (one: Invoice) => openAmountOf(one, invoices) === 0
  const open = before.filter((one) => !isPaid(one))
  const partlyPaid = open.filter(({ status }) => status === 'partially_paid')
  const unpaid = open.filter(({ status }) => status !== 'partially_paid')
  const taken = new Set(invoice.lineItems?.flatMap(({ sourceRef }) => sourceRef?.id ?? []))
  const left = before.filter((one) => isPaid(one) && !taken.has(one.id))
  return [
    ...(unpaid.length ? [{ what: 'unpaidDownPayments', invoices: unpaid } as const] : []),
    ...(partlyPaid.length ? [{ what: 'partlyPaidDownPayments', invoices: partlyPaid } as const] : []),
    ...(left.length ? [{ what: 'deductions', invoices: left } as const] : []),
  ]
}

/** All that § 14 UStG and the rules of e-invoices ask for and that is not there: nobody should learn it one by one. */
export function whatIsMissing(invoice: Invoice, seller: Seller, invoices: readonly Invoice[]): Missing[] {
  const { customerSnapshot = {}, taxTreatment, intraCommunityKind, leistungsdatumStart } = invoice
  const ofCustomer = missingOfCustomer(customerSnapshot)
  const ofSeller = missingOfIssuer(seller)
  const credited = invoice.isCreditNote
    ? invoices.find(({ id }) => id === invoice.creditsInvoiceId)
    : undefined
  // The day of a service that is still to come is unknown. A delivery abroad is proven by its day.
  const isDelivery = isAbroad(taxTreatment) && intraCommunityKind === 'goods'
  const isInAdvance = invoice.isAbschlag || credited?.isAbschlag
  const needsService = !isInAdvance || isDelivery
  return [
    ...(ofCustomer.length ? [{ what: 'customer', fields: ofCustomer } as const] : []),
    ...missingTaxIds(invoice, seller),
    ...(isBlank(invoice.invoiceDate) ? [{ what: 'invoiceDate' } as const] : []),
    ...(needsService && isBlank(leistungsdatumStart) ? [{ what: 'serviceDate' } as const] : []),
    ...missingInLines(invoice),
    ...(credited && exceedsInvoice(invoice, credited, invoices)
      ? [{ what: 'tooMuchCredited' } as const]
      : []),
    ...missingOfOrder(invoice, invoices),
    ...cancelledDeductions(invoice, invoices),
    ...(ofSeller.length ? [{ what: 'seller', parts: ofSeller } as const] : []),
  ]
}

/** What is no mistake for sure, but deserves a question before the number. */
export type Doubt =
  | 'clockBehind'
  | 'numberAhead'
  | 'billedTwice'
  | 'newerOrder'
  | 'dueDateOver'
  | 'futureDate'
  | 'unusualTaxRate'
  | 'noIban'
  | 'noXmlWithoutVatId'
  | TaxDoubt
  | 'foreignVatId'
  | 'freeLines'
  | 'otherAddress'
  | 'otherDays'
  | 'unprintable'

const addressFields = ['name', 'street', 'postalCode', 'city', 'countryCode'] as const

/** Whether the contacts have another name or address by now. What was never written there says nothing. */
export const hasMoved = (
  customer: CustomerSnapshot = {},
  inContacts: CustomerSnapshot | undefined,
): boolean =>
  !!inContacts?.city &&
  addressFields.some((field) => inContacts[field] && (customer[field] ?? '') !== inContacts[field])

/** The customer with the name and the address that the contacts have. */
export const movedTo = ({
  name = '',
  street = '',
  postalCode = '',
  city = '',
  countryCode = 'DE',
}: CustomerSnapshot) => ({ name, street, postalCode, city, countryCode })

/** The lines that cost nothing. `texts` are the ids of those that sell nothing. */
export const freeLinesOf = (
  { lineItems = [] }: Pick<Invoice, 'lineItems'>,
  texts: ReadonlySet<string> = new Set(),
) => lineItems.filter((line) => !lineNet(line) && !texts.has(line.id))

/** No country of the EU charges more. */
const highestRate = 27

/** The rates of tax that are most likely a slip, such as 190 for 19. */
export const unusualRatesOf = (
  { lineItems = [], taxTreatment = 'standard' }: Invoice,
  { countryCode = 'DE' }: Pick<Seller, 'countryCode'>,
): number[] => {
  const rates = new Set(taxTreatment === 'standard' ? lineItems.map(({ taxRate = 0 }) => taxRate) : [])
  const known = vatRatesOf(countryCode)
  const isUsual = (rate: number) => !rate || (known ? known.includes(rate) : rate <= highestRate)
  return [...rates].filter((rate) => !isUsual(rate))
}

interface Known {
  isBilledTwice?: boolean
  /** The customer has accepted another quote for the same job since the one that it bills. */
  hasNewerOrder?: boolean
  /** The customer as an invoice would name them now. */
  inContacts?: CustomerSnapshot | undefined
  /** Its project has other days by now. */
  hasOtherDays?: boolean
  /** Its number, or one soon, was given by another program. */
  hasNumberAhead?: boolean
  /** A day that has come, whatever the clock of this device says. */
  latestDay?: string | undefined
  /** Its paper has no letters for something of the customer. */
  isUnprintable?: boolean
  /** Ids of the lines that are texts of its quote. */
  texts?: ReadonlySet<string>
}

export function doubtsAbout(
  invoice: Invoice,
  seller: Seller,
  today: string,
  {
    isBilledTwice = false,
    hasNewerOrder = false,
    inContacts,
    hasOtherDays = false,
    hasNumberAhead = false,
    latestDay = today,
    isUnprintable = false,
    texts,
  }: Known = {},
): Doubt[] {
  const { dueDate, invoiceDate = '', taxTreatment = 'standard', isCreditNote, customerSnapshot } = invoice
  const isPaidAlready = !!invoice.paymentId
  // A credit note says what its invoice has said.
  const ofTax = isCreditNote ? [] : taxDoubtsOf(invoice, seller, computeTotals(invoice).taxAmount)
  const doubts: Record<Doubt, boolean> = {
    clockBehind: today < latestDay,
    // Corrections have numbers of their own.
    numberAhead: hasNumberAhead && !isCreditNote,
    billedTwice: isBilledTwice,
    newerOrder: hasNewerOrder,
    dueDateOver: !!dueDate && dueDate < today && !isCreditNote,
    futureDate: invoiceDate > today,
    // A credit note has the rates of its invoice, and asks for no money.
    unusualTaxRate: !isCreditNote && unusualRatesOf(invoice, seller).length > 0,
    noIban: !isCreditNote && !isPaidAlready && isBlank(seller.iban) && isBlank(seller.accountNumber),
    smallBusinessWithTax: ofTax.includes('smallBusinessWithTax'),
    noLongerSmall: ofTax.includes('noLongerSmall'),
    wrongTreatment: ofTax.includes('wrongTreatment'),
    taxedAbroad: ofTax.includes('taxedAbroad'),
    foreignVatId: !isCreditNote && hasForeignVatId(invoice),
    otherAddress: !isCreditNote && hasMoved(customerSnapshot, inContacts),
    otherDays: !isCreditNote && hasOtherDays,
    unprintable: isUnprintable,
    freeLines: freeLinesOf(invoice, texts).length > 0,
    noXmlWithoutVatId:
      taxTreatment === 'outside_eu' && isInUnion(seller.countryCode) && isBlank(seller.ustIdNr),
  }
  return (Object.keys(doubts) as Doubt[]).filter((doubt) => doubts[doubt])
}
