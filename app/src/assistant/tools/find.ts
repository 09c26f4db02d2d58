import { z } from 'zod'
import { getRecords } from '@/core/records'
import { bankAccounts } from '@/data/records/bankAccounts'
import { normalizeSearchText, tokenizeSearchQuery } from '@/shared/utils/searchUtils'
import { ToolError } from '../account/ToolError'
import { defineTool } from '../defineTool'
import { companyNameOf, type Facts, type KindName, kindNames, kinds, namesOfKinds } from '../records/kinds'
import { cursor, day, nextCursor, pageOf } from '../records/pages'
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
  open: z.number().optional().describe('Of an invoice, what the customer still owes'),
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

const isFilled = ([, value]: [string, unknown]) => value !== undefined && value !== null && value !== ''

function toRow({ kind, id, name, day: from, ...found }: Found): Row {
  const record = isKind(kind) ? kinds[kind].find(id) : undefined
  const facts: Facts = record && isKind(kind) ? (kinds[kind].facts?.(record) ?? {}) : {}
  const company = record && isKind(kind) ? companyNameOf(kind, record) : undefined
  const told = Object.entries({ from, ...found, ...facts, company }).filter(isFilled)
  return { kind, id, name, ...Object.fromEntries(told) }
}

/** All records of a kind, the latest first. */
async function list(kind: string): Promise<Row[]> {
  const found =
    kind === 'bankAccount'
      ? getRecords(bankAccounts).map(({ id, displayName }) => ({ kind, id, name: displayName }))
      : await listKind(kind)
  return found
    .map(toRow)
    .sort((a, b) => (b.from ?? '').localeCompare(a.from ?? '') || a.name.localeCompare(b.name))
}

/** What waits for an answer, as the server lists it. */
async function listOfServer(kind: string | undefined): Promise<Row[]> {
  if (isServerList(kind)) return serverLists[kind]()
  return kind ? [] : (await Promise.all(Object.values(serverLists).map((read) => read()))).flat()
}

/** Rows in whose names all words stand. */
function withWords(rows: readonly Row[], text: string): Row[] {
  const words = tokenizeSearchQuery(text)
  return rows.filter(({ name, place = '' }) => {
    const searched = normalizeSearchText(`${name} ${place}`)
    return words.every((word) => searched.includes(word))
  })
}

/** Of one kind also what the search leaves out, such as the name of a sub-rental. */
async function findText(text: string, kind: string | undefined) {
  const [{ found, meant, instead }, waiting] = await Promise.all([search(text), listOfServer(kind)])
  const hits = found.filter((one) => !kind || one.kind === kind).map(toRow)
  const rows = [...hits, ...withWords(waiting, text)]
  if (rows.length || !kind) return { rows, meant, instead: rows.length ? [] : instead }
  return { rows: withWords(await list(kind), text), meant: null, instead }
}

export default defineTool({
  title: 'Find records',
  description:
    'Finds projects, people, gear, papers and payments by words, also with typing errors, or lists a kind. Begin with this: the other tools ask for the ids that it answers. Project status: planned, prep, shooting, wrapped, archived.',
  input: z.object({
    text: z.string().max(200).optional().describe('Words to look for. Without it, all records of `kind`'),
    kind: z.enum(allKinds).optional(),
    from: day.optional().describe('Only what is on this day or later'),
    to: day.optional().describe('Only what is on this day or earlier'),
    status: z.string().optional(),
    cursor,
  }),
  output: z.object({
    rows: z.array(row),
    nextCursor,
    meant: z.string().optional().describe('What the text was taken for, where it had typing errors'),
    instead: z.array(z.string()).optional().describe('Nothing has all words: these find something'),
    locked: z
      .array(z.string())
      .optional()
      .describe('Kinds that only the password of the user opens: unknown, not none'),
  }),
  run: ({ text, kind, from, to, status, cursor: start }, { account }) =>
    account.read(async () => {
      if (!text?.trim() && !kind) throw new ToolError('INVALID', 'Name a text or a kind.')
      const { rows, meant, instead } = text?.trim()
        ? await findText(text, kind)
        : {
            rows: isServerList(kind) ? await listOfServer(kind) : await list(kind ?? ''),
            meant: null,
            instead: [],
          }
      const wanted = rows.filter(
        (one) =>
          (!status || one.status === status) &&
          (!from || (one.to ?? one.from ?? '') >= from) &&
          (!to || (!!one.from && one.from.slice(0, 10) <= to)),
      )
      const locked = namesOfKinds(account.lockedKinds())
      return {
        ...pageOf(wanted, start),
        ...(meant && { meant }),
        ...(instead.length && { instead: instead.map(({ query }) => query) }),
        ...(locked.length && { locked }),
      }
    }),
})
