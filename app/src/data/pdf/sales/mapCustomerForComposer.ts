import type { PaperSeller } from '@/data/records/invoicePapers'
import type { CustomerSnapshot } from '@/data/records/invoices'
import { isRecord } from '@/shared/utils/plain'
import type { ComposerCustomer } from './composerPayload'

/** The first of these fields that says something. */
const pick = (record: unknown, ...fields: string[]): string => {
  const values = isRecord(record) ? fields.map((field) => record[field]) : []
  return values.find((value): value is string => typeof value === 'string' && !!value.trim()) ?? ''
}

/** The customer as any business paper names them. What the paper itself says of them ("renter_…") comes first. */
export function mapCustomerForComposer(
  payload: unknown,
  customer: CustomerSnapshot | undefined,
): ComposerCustomer {
  const name = pick(payload, 'renter_name') || pick(customer, 'name')
  const address = pick(payload, 'renter_address') || pick(customer, 'address', 'street', 'formattedAddress')
  return {
    name,
    street: pick(customer, 'street'),
    postalCode: pick(customer, 'postalCode', 'zipCode'),
    city: pick(customer, 'city'),
    countryCode: pick(customer, 'countryCode', 'country'),
    address,
    email: pick(payload, 'renter_email') || pick(customer, 'email'),
    customerNumber: pick(customer, 'customerNumber') || pick(payload, 'customerNumber'),
    ustIdNr: pick(payload, 'renter_vat_id') || pick(customer, 'ustIdNr', 'vatId'),
    contact: pick(payload, 'renter_contact') || pick(customer, 'contact', 'contactPerson'),
    customerType: customer?.customerType,
    formattedAddress: [name, address].filter(Boolean).join(', '),
  }
}

/** Parts of a layout can be for some customers alone. Of whom nobody says more, that is a business in the same country. */
export function customerOfPaper(
  payload: unknown,
  snapshot: CustomerSnapshot | undefined,
  seller: Pick<PaperSeller, 'countryCode'> = {},
): ComposerCustomer {
  const customer = mapCustomerForComposer(payload, snapshot)
  return {
    ...customer,
    customerType: customer.customerType || 'business',
    countryCode: customer.countryCode || seller.countryCode || 'DE',
  }
}
