import type { Invoice } from '@/data/records/invoices'
import { isRecord } from '@/shared/utils/plain'
import { parseAiNumber, readAiDate, readCurrency, readShortText, readSureFields, type Sure } from './values'

const readers = {
  invoiceNumber: readShortText(64),
  invoiceDate: readAiDate,
  dueDate: readAiDate,
  customerName: readShortText(200),
  customerEmail: (value: unknown) =>
    typeof value === 'string' && /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(value.trim()) ? value.trim() : null,
  currency: readCurrency,
  total: parseAiNumber,
}

export type AiInvoiceHeader = {
  [Field in keyof typeof readers]?: Sure<NonNullable<ReturnType<(typeof readers)[Field]>>>
}

/** The head of an invoice. Without its number nobody could find it again. */
export function normalizeInvoiceHeaderAiFields(answer: unknown): AiInvoiceHeader | null {
  if (!isRecord(answer)) return null
  const header = readSureFields(answer, readers) as AiInvoiceHeader
  return header.invoiceNumber ? header : null
}

/** What an invoice takes over of it. */
export const invoiceOfHeader = ({
  customerName,
  customerEmail,
  ...head
}: AiInvoiceHeader): Partial<Invoice> => ({
  ...Object.fromEntries(Object.entries(head).map(([field, { value }]) => [field, value])),
  ...((customerName || customerEmail) && {
    customerSnapshot: {
      ...(customerName && { name: customerName.value }),
      ...(customerEmail && { email: customerEmail.value }),
    },
  }),
})
