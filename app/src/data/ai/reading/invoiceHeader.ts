/*
 * Reads the head of an invoice from an answer in which a field carries its value together with a
 * confidence. `normalizeInvoiceHeaderAiFields` checks the fields and insists on a number; from
 * there `invoiceOfHeader` strips the confidence and gathers the customer into a snapshot for a
 * stored invoice. `readImportedInvoice` starts from the same check, but builds a whole document
 * with tax, net and lines out of an assistant's payload.
 */
import { roundMoney } from '@common/money'
import type { Invoice } from '@/data/records/invoices'
import { isRecord } from '@/shared/utils/plain'
import type { AiImportRow } from '../inbox/aiImportRow'
import { normalizeAiLineItem } from './receipt'
import { parseAiNumber, readAiDate, readCurrency, readShortText, readSureFields, type Sure } from './values'

const readers = {
  invoiceNumber: readShortText(64),
  invoiceDate: readAiDate,
  dueDate: readAiDate,
  customerName: readShortText(200),
  // Asks for one @ and a dot after it, with no blanks inside; blanks around the address are cut
  // off.
  customerEmail: (value: unknown) =>
    typeof value === 'string' && /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(value.trim()) ? value.trim() : null,
  currency: readCurrency,
  total: parseAiNumber,
  /** How much tax the total holds. */
  taxAmount: parseAiNumber,
}

/**
 * Follows `readers`: a new reader there adds its field here, with the type it returns apart from
 * null.
 */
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

/** What an assistant says of an invoice, with its lines where they add up to its net. Null without number or total. */
export function readImportedInvoice({ payload }: Pick<AiImportRow, 'payload'>, taxRate: number) {
  const header = normalizeInvoiceHeaderAiFields(payload.fields)
  const { invoiceNumber, total, taxAmount } = header ?? {}
  // `total` is the field with its confidence, not the number, so a total of 0 passes and a missing
  // one doesn't.
  if (!header || !invoiceNumber || !total) return null
  // The total includes tax, so the tax is taken out of it: 119 at 19 percent gives 119 × 19 / 119
  // = 19, and a net of 100. A stated tax goes first, even one of 0.
  const tax = taxAmount?.value ?? roundMoney((total.value * taxRate) / (100 + taxRate))
  const net = roundMoney(total.value - tax)
  const lines = (Array.isArray(payload.lineItems) ? payload.lineItems : []).flatMap(
    (item) => normalizeAiLineItem(item) ?? [],
  )
  const sum = lines.reduce((all, { lineNet, unitPriceNet, quantity }) => {
    return all + (lineNet ?? (unitPriceNet ?? 0) * quantity)
  }, 0)
  const lineItems = lines.map((line) => ({
    ...line,
    unitPriceNet: line.unitPriceNet ?? 0,
    lineNet: line.lineNet ?? 0,
  }))
  // The lines stay where their sum is less than 0.02 from the net: for a net of 100, a sum of
  // 99.99 keeps them and 99.95 leaves an empty list. The totals come from the head in both cases.
  return {
    documentType: 'invoice' as const,
    invoiceNumber: invoiceNumber.value,
    issueDate: header.invoiceDate?.value ?? null,
    dueDate: header.dueDate?.value ?? null,
    currency: header.currency?.value ?? 'EUR',
    buyer: {
      name: header.customerName?.value ?? null,
      email: header.customerEmail?.value ?? null,
      street: null,
      postalCode: null,
      city: null,
      countryCode: null,
      vatId: null,
    },
    taxBasisTotal: net,
    taxTotal: tax,
    grandTotal: total.value,
    duePayable: total.value,
    reverseCharge: false,
    lineItems: Math.abs(sum - net) < 0.02 ? lineItems : [],
  }
}
