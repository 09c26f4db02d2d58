import type { RentalTransaction, RentalTransactionItem } from '@/data/records/rentalTransactions'
import { generateId } from '@/shared/utils/generateId'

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

/** A draft with the same lines, dates and renter. What belongs to the one rental alone stays with it. */
export const duplicateSubrental = (rental: RentalTransaction): Omit<RentalTransaction, 'id'> => ({
  ...without(rental, ownFields),
  status: 'draft',
  quote_number: '',
  invoice_number: '',
  linked_project_id: null,
  link_type: null,
  items: (rental.items ?? []).map((line) => ({ ...without(line, ownLineFields), id: generateId() })),
})
