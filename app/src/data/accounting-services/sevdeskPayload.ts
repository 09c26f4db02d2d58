/*
 * Builds the body with which sevDesk saves a quotation or an invoice together with its lines, adds
 * the author and checks the result. Quotations use `order` and `orderPosSave`, invoices `invoice`
 * and `invoicePosSave`, and the functions must agree on these names. The adapter's base class
 * builds, then validates, and only then has the author added.
 */
import { roundMoney } from '@common/money'
import type { BillingDraft } from '@/data/records/billingDrafts'
import { priceDecimals } from '@/shared/utils/readAmount'
import {
  type Answer,
  answerOf,
  type DraftType,
  dayIn,
  discountOf,
  lastDayOf,
  listOf,
  requireFields,
  requireLines,
} from './externalDraft'

/**
 * How sevDesk refers to another record: by its id and the name of its kind.
 */
const object = (id: number | string, objectName: string) => ({ id, objectName })

function addressOf({
  name,
  street,
  zip = '',
  city = '',
  country = 'DE',
}: NonNullable<BillingDraft['customer']>) {
  // Empty parts leave no blank line: without a street, "10115" and "Berlin" give the name, "10115
  // Berlin" and "DE" on three lines.
  return [name, street, `${zip} ${city}`.trim(), country].filter(Boolean).join('\n')
}

/** A draft with its lines beside it, as sevDesk saves both at once. */
export function buildSevdeskPayload(draft: BillingDraft, draftType: DraftType): Answer {
  const { customer = {}, lineItems = [], taxRate = 0, rentalPeriod } = draft
  const { days = 1, startDate } = rentalPeriod ?? {}
  const isQuotation = draftType === 'quotation'
  // Three days add " (3 days)" to each line of a quotation and " (3 days rental)" to each of an
  // invoice; a single day adds nothing.
  const period = days > 1 ? ` (${days} days${isQuotation ? '' : ' rental'})` : ''
  // Positions count from 1 in the order of the draft. If a line has no description, trim takes
  // away the blank before the period.
  const positions = lineItems.map(({ name, description = '', quantity, unitPrice = 0 }, index) => ({
    objectName: isQuotation ? 'OrderPos' : 'InvoicePos',
    mapAll: true,
    positionNumber: index + 1,
    name,
    quantity,
    price: roundMoney(unitPrice, priceDecimals),
    taxRate,
    unity: object(1, 'Unity'),
    text: `${description}${period}`.trim(),
  }))
  // A missing customer id becomes '', which the validation refuses later. The discount is spread
  // last, so its fields win over those above.
  const common = {
    mapAll: true,
    contact: object(customer.id ?? '', 'Contact'),
    deliveryDate: startDate || dayIn(0),
    header: draft.projectName,
    headText: draft.notes ?? '',
    footText: '',
    address: addressOf(customer),
    // The number of Germany is the only one that is sure; the address names each country.
    ...((customer.country ?? 'DE') === 'DE' && { addressCountry: object(1, 'StaticCountry') }),
    status: 100,
    currency: 'EUR',
    taxRate,
    taxText: `Umsatzsteuer ${taxRate}%`,
    taxType: 'default',
    ...discountOf(draft),
  }
  // `common` comes last in both forms, so a `discount` from discountOf would replace the 0 set for
  // invoices.
  return isQuotation
    ? {
        order: { objectName: 'Order', orderType: 'AN', orderDate: dayIn(0), version: 0, ...common },
        orderPosSave: positions,
      }
    : {
        invoice: {
          objectName: 'Invoice',
          invoiceType: 'RE',
          invoiceDate: dayIn(0),
          payDate: lastDayOf(draft, 336),
          discount: 0,
          ...common,
        },
        invoicePosSave: positions,
      }
}

/** sevDesk wants to know which of its people writes a draft. */
export function withAuthor(payload: Answer, userId: string): Answer {
  const contactPerson = object(userId, 'SevUser')
  // Tells the kind by what the payload holds, so it needs no draft type. An empty user id gives
  // the payload back unchanged; otherwise a copy is made and the one passed in stays as it was.
  const kind = payload.order ? 'order' : 'invoice'
  return userId ? { ...payload, [kind]: { ...answerOf(payload[kind]), contactPerson } } : payload
}

export function validateSevdeskPayload(payload: Answer, draftType: DraftType): void {
  const isQuotation = draftType === 'quotation'
  const draft = answerOf(isQuotation ? payload.order : payload.invoice)
  requireFields(draft, [...(isQuotation ? ['orderType'] : []), 'contact', 'address', 'status'])
  // requireFields sees just the contact object, which is there even when its id is empty.
  if (!answerOf(draft.contact).id) throw new Error('Missing required field: contact.id')
  const positions = listOf(isQuotation ? payload.orderPosSave : payload.invoicePosSave)
  // requireLines is shared with Lexware and expects `unitPrice`, so `price` is renamed for the
  // check alone. A price of 0 passes, as only the type counts.
  requireLines(
    positions.map(({ price, ...position }) => ({ ...position, unitPrice: price })),
    (price) => typeof price === 'number',
  )
}
