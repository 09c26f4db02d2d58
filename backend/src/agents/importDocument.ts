import type { Tool } from './agentRoutes'

const text = { type: 'string' }
const amount = { type: 'number', description: 'A plain number, tax included' }

/** What assistants read for people waits in an inbox: nothing becomes a record before somebody has looked at it. */
export const importDocument: Tool = {
  writes: true,
  description:
    'Hands over a document that you have read for the user. They review it in Kelvora before anything is saved. 200 documents may wait, each for 7 days.',
  inputSchema: {
    type: 'object',
    required: ['kind', 'payload'],
    properties: {
      kind: {
        enum: ['receipt', 'expense_line_items', 'invoice_header', 'call_sheet_brief', 'quote'],
        description:
          'receipt: what the user has paid. invoice_header: an invoice that the user has written. quote: the offer of a rental house. call_sheet_brief: a shooting day.',
      },
      sourceName: { ...text, description: 'The name of the file' },
      projectId: { ...text, description: 'Needed for call_sheet_brief and quote' },
      payload: {
        type: 'object',
        description:
          'receipt and invoice_header: {fields, lineItems}. quote: {rentalHouse, rentalStartDate, rentalEndDate, currency, items: [{name, quantity, dailyRate, lineTotal}], subtotal, tax, total}. call_sheet_brief: {date, title, crewCall, locations: [{name, address}], notes}. Dates are YYYY-MM-DD, times HH:MM.',
        properties: {
          fields: {
            type: 'object',
            description:
              'Of a receipt: the ones below. Of an invoice: invoiceNumber, invoiceDate, dueDate, customerName, customerEmail, currency, total, taxAmount.',
            properties: {
              vendor: text,
              amount,
              currency: { ...text, description: 'Three letters' },
              date: text,
              dueDate: { ...text, description: 'Of a bill that is still to be paid' },
              receiptNumber: text,
              paymentMethod: { enum: ['bank', 'cash'] },
              taxRate: { type: 'number', description: 'In percent' },
              taxLines: {
                type: 'array',
                description: 'Where the receipt has several tax rates',
                items: {
                  type: 'object',
                  properties: {
                    ratePercent: { type: 'number' },
                    netAmount: { type: 'number' },
                    taxAmount: { type: 'number' },
                  },
                },
              },
            },
          },
          lineItems: {
            type: 'array',
            items: {
              type: 'object',
              properties: { name: text, quantity: { type: 'number' }, unitPriceNet: { type: 'number' } },
            },
          },
        },
      },
    },
  },
  run: async (query, input) =>
    (await query('select public.import_document($1) as answer', [JSON.stringify(input ?? {})]))[0]?.answer,
}
