import { z } from 'zod'
import { companyOf, getIssuer } from '@/core/companies'
import { getAddressBook } from '@/core/contacts'
import { createQuote, customerFrom, linesFor } from '@/core/quotes'
import { getRecord, updateRecord } from '@/core/records'
import { LINE_UNITS, unitInName } from '@/data/invoices'
import { withQuoteTotals } from '@/data/quotes'
import { customerQuotes, type Quote, type QuoteLineItem } from '@/data/records/customerQuotes'
import { generateId } from '@/shared/utils/generateId'
import { createRemovals } from '../account/removals'
import { ToolError } from '../account/ToolError'
import { defineTool } from '../defineTool'
import { changeLines, changeParty, namedBefore } from '../records/before'
import { companyIdOf } from '../records/companies'
import { companyNameOf, need } from '../records/kinds'
import { describeRecord } from '../records/namedRecord'

const line = z.strictObject({
  id: z.string().optional().describe('A line that is there already. Without it a new one is added'),
  description: z.string().max(5000).optional(),
  quantity: z.number().min(0).optional(),
  unit: z
    .string()
    .max(50)
    .optional()
    .describe(
      `One of ${LINE_UNITS.join(', ')}. A new line without it is for days, unless its description says hours`,
    ),
  unitPrice: z.number().optional().describe('Net'),
  taxRate: z.number().min(0).max(100).optional().describe('In percent'),
  remove: z.boolean().optional().describe('Takes the line out of the quote'),
})
type GivenLine = z.infer<typeof line>

const changeLine = (
  known: QuoteLineItem,
  { id: _, remove: _remove, ...given }: GivenLine,
): QuoteLineItem => ({
  ...known,
  ...Object.fromEntries(Object.entries(given).filter(([, value]) => value !== undefined)),
})

/** The unit as the editor knows it: "days" would stand so on a German quote. */
const unitOf = (unit: string): string =>
  LINE_UNITS.find((known) => known === unit.toLowerCase()) ?? unitInName(unit) ?? unit

function makeLine(given: GivenLine, taxRate: number): QuoteLineItem {
  const { description, unit } = given
  if (!description) throw new ToolError('INVALID', 'A new line needs a description.')
  const empty = { kind: 'regular' as const, quantity: 1, unitPrice: 0, taxRate }
  return changeLine(
    { ...empty, id: generateId() },
    { ...given, unit: unit ? unitOf(unit) : (unitInName(description) ?? 'day') },
  )
}

/** What this tool can change of a line, under the names that it takes. */
const toldLine = ({ description = '', quantity = 1, unit = '', unitPrice = 0, taxRate }: QuoteLineItem) => ({
  description,
  quantity,
  unit,
  unitPrice,
  taxRate,
})

const told = (quote: Quote) => ({
  ...describeRecord(customerQuotes, quote),
  id: quote.id,
  company: companyNameOf('quote', quote),
})

/** What this tool can change of a draft, under the names that it takes. */
const toldFields = (quote: Quote) => ({
  contactId: quote.customerId || null,
  customerName: quote.customerSnapshot?.name ?? '',
  company: companyNameOf('quote', quote),
  letter: quote.publicNotes ?? '',
})

export default defineTool({
  title: 'Write a quote draft',
  description:
    'Writes the draft of a quote from a project, a timesheet or a sub-rental, or from lines alone, or changes a draft. It gets its number once the user sends it.',
  input: z.strictObject({
    id: z.string().optional().describe('A draft that is there already. Without it a new one is made'),
    source: z
      .strictObject({ kind: z.enum(['project', 'timesheet', 'subrental']), id: z.string() })
      .optional()
      .describe('What a new draft takes its customer and lines from'),
    contactId: z
      .string()
      .nullable()
      .optional()
      .describe('The customer, where they are in the address book; null for one who isn’t'),
    customerName: z.string().max(500).optional(),
    company: z
      .string()
      .optional()
      .describe(
        'Of several companies of the user, the name of the one that offers; a draft stays with its own',
      ),
    letter: z.string().max(20_000).optional().describe('The text above the lines'),
    lines: z.array(line).max(200).optional(),
  }),
  output: z.looseObject({ id: z.string(), before: z.looseObject({}).optional() }),
  writes: true,
  run: (given, { client, key, account, about }) =>
    account.write(async () => {
      const { id, source, contactId, customerName, letter } = given
      const known = id ? (need('quote', id) as Quote) : undefined
      if (known && (known.status ?? 'draft') !== 'draft')
        throw new ToolError('REFUSED', 'This quote was sent, and no longer changes. Write a new draft.')
      if (known?.signatureEnvelope?.status === 'signed')
        throw new ToolError('REFUSED', 'This draft is signed, and stays as it is. Write a new one.')
      const companyId = companyIdOf(given.company)
      // Its taxes, terms and texts are those of the company that it was written for.
      if (known && companyId && companyId !== companyOf(known)?.id)
        throw new ToolError('REFUSED', 'A draft stays with its company. Write a new one, and archive this.')
      if (source) need(source.kind, source.id)
      const made = known
        ? { quote: known }
        : await createQuote(source ? `${source.kind}:${source.id}` : null, companyId)
      if ('refusal' in made) throw new ToolError('REFUSED', 'Nothing could be read from this source.')
      const { quote } = made
      const removals = createRemovals(client, key.uid, customerQuotes)
      const book = getAddressBook()
      const { customerId, customerSnapshot, language, displayMode, poNumber = '' } = quote
      const party = await changeParty<Partial<Quote>>(contactId, {
        place: ['quoteCustomer', quote.id],
        removals,
        typed: customerId
          ? undefined
          : { customerId: null, customerSnapshot, language, displayMode, poNumber },
        nobody: { customerId: null, customerSnapshot: {} },
        read: (found) => {
          const contact = book.find(found)
          return contact ? customerFrom(contact, quote) : {}
        },
      })
      const customer = party && { ...party, ...linesFor(book.find(contactId), quote) }
      const { lineItems = [] } = { ...quote, ...customer }
      const { taxRate } = getIssuer(quote)
      const changed =
        given.lines &&
        (await changeLines(lineItems, given.lines, {
          place: ['quoteLine', quote.id],
          removals,
          make: (one) => makeLine(one, taxRate),
          change: changeLine,
          tell: toldLine,
        }))
      updateRecord(customerQuotes, quote.id, (current): Quote => {
        const next = { ...current, ...customer }
        return withQuoteTotals({
          ...next,
          ...(customerName !== undefined && {
            customerSnapshot: { ...next.customerSnapshot, name: customerName },
          }),
          ...(letter !== undefined && { publicNotes: letter }),
          ...(changed && { lineItems: changed.lines.map((one, index) => ({ ...one, ord: index + 1 })) }),
        })
      })
      about('quote', quote.id)
      const before = known && {
        id: known.id,
        ...namedBefore(given, toldFields(known)),
        ...(changed && { lines: changed.before }),
      }
      return { ...told(getRecord(customerQuotes, quote.id) ?? quote), ...(before && { before }) }
    }),
})
