import { z } from 'zod'
import { normalizeBrief, readImportedInvoice, readImportedQuote, readImportedReceipt } from '@/data/ai'
import { ToolError } from '../account/ToolError'
import { defineTool } from '../defineTool'
import { companyIdOf } from '../records/companies'
import { need } from '../records/kinds'
import { day } from '../records/pages'

const amount = z.number().describe('A plain number, tax included')

const input = z.object({
  kind: z
    .enum(['receipt', 'expense_line_items', 'invoice_header', 'call_sheet_brief', 'quote'])
    .describe(
      'receipt: what the user has paid. invoice_header: an invoice that the user has written. quote: the offer of a rental house. call_sheet_brief: a shooting day.',
    ),
  sourceName: z.string().optional().describe('The name of the file'),
  projectId: z.string().optional().describe('To what it belongs. Needed for call_sheet_brief and quote'),
  company: z
    .string()
    .optional()
    .describe('Of several companies of the user, the name of the one whose receipt or invoice it is'),
  payload: z
    .looseObject({
      fields: z
        .looseObject({
          vendor: z.string().optional(),
          amount: amount.optional(),
          currency: z.string().optional().describe('Three letters'),
          date: day.optional(),
          dueDate: day.optional().describe('Of a bill that is still to be paid'),
          receiptNumber: z.string().optional(),
          paymentMethod: z.enum(['bank', 'cash']).optional(),
          taxRate: z.number().optional().describe('In percent'),
          taxLines: z
            .array(z.object({ ratePercent: z.number(), netAmount: z.number(), taxAmount: z.number() }))
            .optional()
            .describe('Where the receipt has several tax rates'),
        })
        .optional()
        .describe(
          'Of a receipt: the ones below. Of an invoice: invoiceNumber, invoiceDate, dueDate, customerName, customerEmail, currency, total, taxAmount.',
        ),
      lineItems: z
        .array(
          z.looseObject({
            name: z.string(),
            quantity: z.number().optional(),
            unitPriceNet: z.number().optional(),
          }),
        )
        .optional(),
    })
    .describe(
      'receipt and invoice_header: {fields, lineItems}. quote: {rentalHouse, rentalStartDate, rentalEndDate, currency, items: [{name, quantity, dailyRate, lineTotal}], subtotal, tax, total}. call_sheet_brief: {date, title, crewCall, locations: [{name, address}], notes}.',
    ),
})

/** Whether the screen that shows the document would find anything in it. */
function isReadable({ kind, payload }: Pick<z.infer<typeof input>, 'kind' | 'payload'>): boolean {
  if (kind === 'call_sheet_brief') return normalizeBrief(payload) !== null
  if (kind === 'quote') return readImportedQuote({ payload }).text !== ''
  if (kind === 'invoice_header') return readImportedInvoice({ payload }, 0) !== null
  const { fields, description } = readImportedReceipt({ payload })
  return fields !== null || description !== ''
}

/** What assistants read for people waits in an inbox: nothing becomes a record before somebody has looked at it. */
export default defineTool({
  title: 'Hand over a document',
  description:
    'Hands over a document that you have read for the user, such as a receipt, an invoice, a call sheet or the quote of a rental house. They review it in Kelvora before anything is saved. 200 documents may wait, each for 7 days.',
  input,
  output: z.looseObject({ id: z.string(), status: z.string(), waiting: z.number() }),
  writes: true,
  isIdempotent: true,
  async run({ company, ...document }, { client, account }) {
    if (!isReadable(document)) {
      const needs =
        document.kind === 'invoice_header' ? 'its invoiceNumber and total' : 'the fields of its kind'
      throw new ToolError('INVALID', `Nothing in this payload can be read. It needs ${needs}.`)
    }
    const { data: status } = await client.rpc('get_account_status').throwOnError()
    const { projectId } = document
    // Keys from before an assistant could read anything hand over documents all the same.
    if (projectId && status.opens_records) await account.read(() => need('project', projectId))
    const companyId = company && (await account.read(async () => companyIdOf(company)))
    const { payload } = document
    const sorted = companyId ? { ...document, payload: { ...payload, companyId } } : document
    return (await client.rpc('import_document', { document: sorted }).throwOnError()).data
  },
})
