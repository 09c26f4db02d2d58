import { ClipboardCheck, PackageCheck } from 'lucide-react'
import { amountField, fieldMatcher, searchKind } from '@/core/search'
import { type DeliveryNote, deliveryNotes } from '@/data/records/deliveryNotes'
import { type OrderConfirmation, orderConfirmations } from '@/data/records/orderConfirmations'
import type { Translate } from '@/i18n'
import { formatDate } from '@/shared/utils/dates'

const fieldsOf = (number: string | null | undefined, paper: OrderConfirmation | DeliveryNote) => [
  { key: 'number', value: number, weight: 2 },
  { key: 'client', value: paper.customerSnapshot?.name, weight: 2 },
  { key: 'contact', value: paper.customerSnapshot?.contact, weight: 1.5 },
  { key: 'reference', value: paper.customerReference, weight: 1.5 },
  { key: 'details', value: paper.lineItems?.map(({ description }) => description).join(', ') },
  { key: 'notes', value: paper.notes, weight: 0.8 },
]

const fieldNames = (t: Translate) => ({ number: t('search.matchField.number', 'Number') })

export const searchKinds = [
  searchKind<OrderConfirmation>({
    id: 'orderConfirmation',
    title: (t) => t('navigation.pages.orderConfirmations', 'Order Confirmations'),
    icon: ClipboardCheck,
    order: 77,
    page: '/accounting/order-confirmations',
    records: orderConfirmations,
    entriesOf: (order) => (order.archivedAt ? [] : [order]),
    match: fieldMatcher((order) => [
      ...fieldsOf(order.orderConfirmationNumber, order),
      amountField(order.total, order.currency),
    ]),
    fieldNames,
    toResult: ({ id, orderConfirmationNumber, customerSnapshot, issueDate }, { t }) => ({
      id,
      name:
        [orderConfirmationNumber, customerSnapshot?.name].filter(Boolean).join(', ') ||
        t('navigation.pages.orderConfirmation', 'Order Confirmation'),
      to: `/accounting/order-confirmations/${encodeURIComponent(id)}`,
      place: formatDate(issueDate),
      client: customerSnapshot?.name,
      date: issueDate,
    }),
  }),
  searchKind<DeliveryNote>({
    id: 'deliveryNote',
    title: (t) => t('navigation.pages.deliveryNotes', 'Delivery Notes'),
    icon: PackageCheck,
    order: 77,
    page: '/accounting/delivery-notes',
    records: deliveryNotes,
    entriesOf: (note) => (note.archivedAt ? [] : [note]),
    match: fieldMatcher((note) => fieldsOf(note.deliveryNoteNumber, note)),
    fieldNames,
    toResult: ({ id, deliveryNoteNumber, customerSnapshot, deliveredAt }, { t }) => ({
      id,
      name:
        [deliveryNoteNumber, customerSnapshot?.name].filter(Boolean).join(', ') ||
        t('invoice.pdf.deliveryNote', 'Delivery note'),
      to: `/accounting/delivery-notes?focus=note:${encodeURIComponent(id)}`,
      place: formatDate(deliveredAt ?? ''),
      client: customerSnapshot?.name,
      date: deliveredAt,
    }),
  }),
]
