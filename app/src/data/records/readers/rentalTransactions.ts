import { mostOfRow } from '@/shared/utils/mostOfRow'
import { isRecord } from '@/shared/utils/plain'
import { mapRecords, rowsOf, texts, withFields, withRowIds, withShapes } from '@/shared/utils/shape'
import type { ProjectDocument } from '../project-sections/documents'
import type {
  DeliveryReturnNote,
  PartialNote,
  RentalCategory,
  RentalTransaction,
  RentalTransactionItem,
} from '../rentalTransactions'

const fields = {
  name: 'text',
  renter_name: 'text',
  renter_email: 'text',
  renter_contact: 'text',
  renter_address: 'text',
  renter_vat_id: 'text',
  renter_reference: 'text',
  buyer_reference: 'text',
  currency: 'text',
  invoice_number: 'text',
  quote_number: 'text',
  start_date: 'text',
  startDate: 'text',
  endDate: 'text',
  end_date: 'text',
  pickup_at: 'text',
  return_at: 'text',
  pickup_location: 'text',
  return_location: 'text',
  notes: 'text',
} as const

const itemFields = {
  name: 'text',
  description: 'text',
  note: 'text',
  quantity: 'number',
  price: 'number',
  discount: 'number',
} as const

const readItems = (stored: unknown): RentalTransactionItem[] =>
  mapRecords<RentalTransactionItem>(rowsOf(stored), (item) =>
    withFields(withShapes(item, itemFields), {
      ...(Number(item.quantity) > mostOfRow && { quantity: mostOfRow }),
      ...(item.unitIds && { unitIds: texts(item.unitIds) }),
      ...(item.fulfillment && {
        fulfillment: withRowIds(
          mapRecords<NonNullable<RentalTransactionItem['fulfillment']>[number]>(
            item.fulfillment,
            (unit) => unit,
          ),
          ({ barcode }) => barcode,
        ),
      }),
    }),
  )

const noteFields = { notes: 'text', noteDate: 'text' } as const

/** Gives the rows of a note ids, so that what two phones note at once is merged. */
const readNote = <Note extends DeliveryReturnNote>(stored: Note): Note =>
  withFields<DeliveryReturnNote>(withShapes<DeliveryReturnNote>(stored, noteFields), {
    ...(stored.itemSelection && {
      itemSelection: withRowIds(
        mapRecords<NonNullable<DeliveryReturnNote['itemSelection']>[number]>(
          stored.itemSelection,
          (entry) => entry,
        ),
        ({ itemId }) => itemId,
      ),
    }),
    ...(stored.documents && { documents: rowsOf<ProjectDocument>(stored.documents) }),
    ...(stored.coveredItems && { coveredItems: readItems(stored.coveredItems) }),
  }) as Note

const readNotes = ({
  deliveryNote,
  returnNote,
  deliveryNotes,
  returnNotes,
}: RentalTransaction): Partial<RentalTransaction> => ({
  ...(isRecord(deliveryNote) && { deliveryNote: readNote(deliveryNote) }),
  ...(isRecord(returnNote) && { returnNote: readNote(returnNote) }),
  ...(deliveryNotes && { deliveryNotes: mapRecords<PartialNote>(rowsOf(deliveryNotes), readNote) }),
  ...(returnNotes && { returnNotes: mapRecords<PartialNote>(rowsOf(returnNotes), readNote) }),
})

export default (stored: RentalTransaction): RentalTransaction =>
  withFields(withShapes(stored, fields), {
    tax_rate: stored.tax_rate ?? 19,
    // Early records called their days `startDate` and `endDate`.
    ...(!stored.start_date && stored.startDate && { start_date: stored.startDate.slice(0, 10) }),
    ...(!stored.end_date && stored.endDate && { end_date: stored.endDate.slice(0, 10) }),
    ...(stored.items && { items: readItems(stored.items) }),
    ...(stored.categories && { categories: rowsOf<RentalCategory>(stored.categories) }),
    ...(stored.itemsSnapshotAtConfirmed && {
      itemsSnapshotAtConfirmed: readItems(stored.itemsSnapshotAtConfirmed),
    }),
    ...readNotes(stored),
  })
