import { z } from 'zod'
import { getRecords } from '@/core/records'
import { bankAccounts } from '@/data/records/bankAccounts'
import { compareNames } from '@/shared/utils/compareNames'
import { isGiven } from '@/shared/utils/plain'
import { normalizeSearchText, tokenizeSearchQuery } from '@/shared/utils/searchUtils'
import { ToolError } from '../account/ToolError'
import { defineTool } from '../defineTool'
import { companyNameOf, type Facts, type KindName, kindNames, kinds, namesOfKinds } from '../records/kinds'
import { checkOrder, cursor, day, nextCursor, pageOf } from '../records/pages'
import { type Found, listKind, search, searchedKinds } from '../records/search'
import { isServerList, serverLists } from '../records/serverLists'

const allKinds = [...new Set([...kindNames, ...Object.keys(serverLists), ...searchedKinds])] as [
  string,
  ...string[],
]

const row = z.object({
  kind: z.string(),
  id: z.string(),
  name: z.string(),
  place: z.string().optional().describe('Where it is, or what tells it from others of its name'),
  project: z.object({ id: z.string(), name: z.string() }).optional(),
  from: z.string().optional(),
  to: z.string().optional(),
  status: z.string().optional(),
  amount: z.number().optional().describe('Of a bank account, what it holds'),
  open: z
    .number()
    .optional()
    .describe('Of an invoice, what the customer still owes; of an expense, what the user still has to pay'),
  currency: z.string().optional(),
  quantity: z.number().optional(),
  direction: z
    .enum(['received', 'sent'])
    .optional()
    .describe('Of gear requests: whether the user is asked for gear, or asks for it'),
  company: z.string().optional().describe('Of the companies of the user, the one that it belongs to'),
})
type Row = z.infer<typeof row>

const isKind = (name: string): name is KindName => name in kinds

function toRow({ kind, id, name, day: from, ...found }: Found): Row {
  const record = isKind(kind) ? kinds[kind].find(id) : undefined
  const facts: Facts = record && isKind(kind) ? (kinds[kind].facts?.(record) ?? {}) : {}
  const company = record && isKind(kind) ? companyNameOf(kind, record) : undefined
  const told = Object.entries({ from, ...found, ...facts, company }).filter(([, value]) => isGiven(value))
  return { kind, id, name, ...Object.fromEntries(told) }
}

/** All records of a kind, the latest first; what waits for an answer as the server lists it. */
async function list(kind: string): Promise<Row[]> {
  if (isServerList(kind)) return serverLists[kind]()
  const found =
    kind === 'bankAccount'
      ? getRecords(bankAccounts).map(({ id, displayName }) => ({ kind, id, name: displayName }))
      : await listKind(kind)
  return found
    .map(toRow)
    .sort((a, b) => (b.from ?? '').localeCompare(a.from ?? '') || compareNames(a.name, b.name))
}

/** All that waits for an answer. */
const listWaiting = async (): Promise<Row[]> =>
  (await Promise.all(Object.values(serverLists).map((read) => read()))).flat()

/** Rows in whose names all words stand. */
function withWords(rows: readonly Row[], text: string): Row[] {
  const words = tokenizeSearchQuery(text)
  return rows.filter(({ name, place = '' }) => {
    const searched = normalizeSearchText(`${name} ${place}`)
    return words.every((word) => searched.includes(word))
  })
}

interface Answer {
  rows: readonly Row[]
  meant: string | null
  /** Other words, where nothing has all of these. */
  instead: readonly { query: string }[]
}

/** Of one kind also what the search leaves out, such as the name of a sub-rental. */
async function findText(text: string, kind: string | undefined): Promise<Answer> {
  const [{ found, meant, instead }, waiting] = await Promise.all([
    search(text, kind),
    kind ? [] : listWaiting(),
  ])
  const hits = found.map(toRow)
  const others = kind && !hits.length ? await list(kind) : waiting
  const rows = [...hits, ...withWords(others, text)]
  return { rows, meant: hits.length ? meant : null, instead: rows.length ? [] : instead }
}

async function findRows(text: string | undefined, kind: string | undefined): Promise<Answer> {
  if (text) return findText(text, kind)
  if (kind) return { rows: await list(kind), meant: null, instead: [] }
  throw new ToolError('INVALID', 'Name a text or a kind.')
}

export default defineTool({
  title: 'Find records',
  description:
    'Finds projects, people, gear, papers and payments by words, also with typing errors, or lists a kind. Begin with this: the other tools ask for the ids that it answers. Project status: planned, prep, shooting, wrapped, archived.',
  input: z.strictObject({
    text: z.string().max(200).optional().describe('Words to look for. Without it, all records of `kind`'),
    kind: z.enum(allKinds).optional(),
    from: day.optional().describe('Only what is on this day or later'),
    to: day.optional().describe('Only what is on this day or earlier'),
    status: z.string().optional().describe('As rows have it, such as "overdue" of invoices'),
    cursor,
  }),
  output: z.object({
    rows: z.array(row),
    nextCursor,
    meant: z.string().optional().describe('What the text was taken for, where it had typing errors'),
    instead: z.array(z.string()).optional().describe('Nothing has all words: these find something'),
    statuses: z
      .array(z.string())
      .optional()
      .describe('No row has the status that was asked for: these are the ones that they have'),
    locked: z
      .array(z.string())
      .optional()
      .describe('Kinds that only the password of the user opens: unknown, not none'),
  }),
  run: ({ text, kind, from, to, status, cursor: start }, { account }) =>
    account.read(async () => {
      checkOrder(from, to)
      const { rows, meant, instead } = await findRows(text?.trim(), kind)
      const onDays = rows.filter(
        (one) =>
          (!from || (one.to ?? one.from ?? '') >= from) &&
          (!to || (!!one.from && one.from.slice(0, 10) <= to)),
      )
      const wanted = onDays.filter((one) => !status || one.status?.toLowerCase() === status.toLowerCase())
      // "Unpaid" is no status: an empty list alone would say that all is paid.
      const statuses = wanted.length ? [] : [...new Set(onDays.flatMap((one) => one.status ?? []))]
      const locked = namesOfKinds(account.lockedKinds())
      return {
        ...pageOf(wanted, start),
        ...(meant && { meant }),
        ...(instead.length && { instead: instead.map(({ query }) => query) }),
        ...(statuses.length && { statuses }),
        ...(locked.length && { locked }),
      }
    }),
})
