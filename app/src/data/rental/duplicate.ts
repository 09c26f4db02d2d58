import type { Issuer } from '@/data/companies'
import type { RentalTransaction, RentalTransactionItem } from '@/data/records/rentalTransactions'
import { generateId } from '@/shared/utils/generateId'
import { priceMark, taxedAs, taxTreatmentOf } from './pricing'

const ownFields: readonly (keyof RentalTransaction)[] = [
  'id',
  'name',
  'created_at',
  'updated_at',
  'deleted',
  'deliveryNote',
  'returnNote',
  'deliveryNotes',
  'returnNotes',
  'periodExtensions',
  'itemsSnapshotAtConfirmed',
  'documentThumbnails',
  'documentMarks',
  'charged_days',
  'quoted_at',
  'invoiced_at',
  'issuedInvoices',
  'renter_signature',
  'final_total',
  'amount_paid',
  'gear_request_id',
  'gear_request_project_id',
  'linked_temp_category_id',
]
const ownLineFields: readonly (keyof RentalTransactionItem)[] = [
  'fulfillment',
  'checkedInQuantity',
  'unitIds',
  'components',
  'linked_from_project',
]

function without<T extends object>(record: T, fields: readonly (keyof T)[]): T {
  const copy = { ...record }
  for (const field of fields) delete copy[field]
  return copy
}

type Seller = Pick<Issuer, 'isSmallBusiness' | 'isAway' | 'taxRate'>

/** As the business charges tax today: it may have been a small one in the meantime, or be none any more. */
function taxedToday(rental: RentalTransaction, { isSmallBusiness, isAway, taxRate }: Seller) {
  const wasSmall = taxTreatmentOf(rental) === 'kleinunternehmer'
  if (isAway || wasSmall === isSmallBusiness) return rental
  const taxed = { ...rental, ...taxedAs(rental, isSmallBusiness ? 'kleinunternehmer' : 'standard', taxRate) }
  return { ...taxed, priced_as: priceMark(taxed) }
}

/** A draft with the same lines, dates and renter. What belongs to the one rental alone stays with it. */
export const duplicateSubrental = (
  rental: RentalTransaction,
  seller: Seller,
): Omit<RentalTransaction, 'id'> => ({
  ...without(taxedToday(rental, seller), ownFields),
  status: 'draft',
  quote_number: '',
  invoice_number: '',
  linked_project_id: null,
  link_type: null,
  items: (rental.items ?? []).map((line) => ({ ...without(line, ownLineFields), id: generateId() })),
})
