import { z } from 'zod'
import { getCompanies, getIssuer } from '@/core/companies'
import { getAddressBook } from '@/core/contacts'
import { createQuote } from '@/core/quotes'
import { getRecord, updateRecord } from '@/core/records'
import { customerSnapshotFromContact } from '@/data/invoices'
import { withQuoteTotals } from '@/data/quotes'
import { customerQuotes, type Quote, type QuoteLineItem } from '@/data/records/customerQuotes'
import { generateId } from '@/shared/utils/generateId'
import { ToolError } from '../account/ToolError'
import { defineTool } from '../defineTool'
import { companyNameOf, need } from '../records/kinds'
import { describeRecord } from '../records/namedRecord'

const line = z.object({
  id: z.string().optional().describe('A line that is there already. Without it a new one is added'),
  description: z.string().max(5000).optional(),
  quantity: z.number().min(0).optional(),
  unit: z.string().max(50).optional().describe('Such as day or hour'),
  unitPrice: z.number().optional().describe('Net'),
  taxRate: z.number().min(0).max(100).optional().describe('In percent'),
  remove: z.boolean().optional().describe('Takes the line out of the quote'),
})

/** The lines with those changed and added that the assistant has named. */
function linesOf(
  known: readonly QuoteLineItem[],
  given: readonly z.infer<typeof line>[],
  taxRate: number,
): QuoteLineItem[] {
  const fieldsOf = ({ id: _, remove: _remove, ...fields }: z.infer<typeof line>) =>
    Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined))
  for (const { id, description } of given) {
    if (id && !known.some((one) => one.id === id))
      throw new ToolError('NOT_FOUND', `There is no line "${id}" in this quote.`)
    if (!id && !description) throw new ToolError('INVALID', 'A new line needs a description.')
  }
  const changed = known.flatMap((one) => {
    const wanted = given.find(({ id }) => id === one.id)
    if (wanted?.remove) return []
    return wanted ? { ...one, ...fieldsOf(wanted) } : one
  })
  const added = given
    .filter(({ id }) => !id)
    .map((one) => ({
      kind: 'regular' as const,
      quantity: 1,
      unitPrice: 0,
      taxRate,
      ...fieldsOf(one),
      id: generateId(),
    }))
  return [...changed, ...added].map((one, index) => ({ ...one, ord: index + 1 }))
}

const told = (quote: Quote) => ({
  ...describeRecord(customerQuotes, quote),
  id: quote.id,
  company: companyNameOf('quote', quote),
})

/** The company that the assistant names, for people who have several. */
function companyIdOf(name: string | undefined): string | undefined {
  if (!name) return undefined
  const found = getCompanies().companies.find((company) => company.name === name && !company.archivedAt)
  if (found) return found.id
  const known = getCompanies().companies.map((company) => company.name)
  throw new ToolError('INVALID', `There is no company "${name}". There are: ${known.join(', ') || 'none'}.`)
}

export default defineTool({
  title: 'Write a quote draft',
  description:
    'Writes the draft of a quote from a project, a timesheet or a sub-rental, or from lines alone, or changes a draft. It gets its number once the user sends it.',
  input: z.object({
    id: z.string().optional().describe('A draft that is there already. Without it a new one is made'),
    source: z
      .object({ kind: z.enum(['project', 'timesheet', 'subrental']), id: z.string() })
      .optional()
      .describe('What a new draft takes its customer and lines from'),
    contactId: z.string().optional().describe('The customer, where they are in the address book'),
    customerName: z.string().max(500).optional(),
    company: z
      .string()
      .optional()
      .describe('Of several companies of the user, the name of the one that offers'),
    letter: z.string().max(20_000).optional().describe('The text above the lines'),
    lines: z.array(line).max(200).optional(),
  }),
  output: z.looseObject({ id: z.string(), before: z.looseObject({}).optional() }),
  writes: true,
  run: (given, { account, about }) =>
    account.write(async () => {
      const { id, source, contactId, customerName, letter, lines } = given
      const known = id ? (need('quote', id) as Quote) : undefined
      if (known && (known.status ?? 'draft') !== 'draft')
        throw new ToolError('REFUSED', 'This quote was sent, and no longer changes. Write a new draft.')
      if (source) need(source.kind, source.id)
      const made = known ? { quote: known } : await createQuote(source ? `${source.kind}:${source.id}` : null)
      if ('refusal' in made) throw new ToolError('REFUSED', 'Nothing could be read from this source.')
      const { quote } = made
      const book = getAddressBook()
      const contact = contactId ? book.find(need('contact', contactId).id) : undefined
      const companyId = companyIdOf(given.company)
      updateRecord(customerQuotes, quote.id, (current): Quote => {
        const customer = contact
          ? customerSnapshotFromContact(contact, book.shown)
          : customerName === undefined
            ? undefined
            : { ...current.customerSnapshot, name: customerName }
        return withQuoteTotals({
          ...current,
          ...(customer && { customerSnapshot: customer }),
          ...(contact && { customerId: contact.id }),
          ...(companyId && { companyId }),
          ...(letter !== undefined && { publicNotes: letter }),
          ...(lines && { lineItems: linesOf(current.lineItems ?? [], lines, getIssuer(current).taxRate) }),
        })
      })
      about('quote', quote.id)
      return { ...told(getRecord(customerQuotes, quote.id) ?? quote), ...(known && { before: told(known) }) }
    }),
})
