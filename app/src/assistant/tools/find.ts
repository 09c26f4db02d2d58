import { z } from 'zod'
import { getContacts } from '@/core/contacts'
import { getLoaded } from '@/core/records'
import { ToolError } from '../account/ToolError'
import { defineTool } from '../defineTool'
import {
  companyNameOf,
  type Facts,
  type KindName,
  kindNames,
  kinds,
  nameOfKind,
  namesOfKinds,
} from '../records/kinds'
import { cursor, day, nextCursor, pageOf } from '../records/pages'
import { type Found, search, searchedKinds } from '../records/search'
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
  amount: z.number().optional(),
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

/** Lists leave out what people have deleted. */
const isThere = (record: object): boolean => {
  const { deleted, deletedAt, deleted_at, merged } = record as Record<string, unknown>
  return !deleted && !deletedAt && !deleted_at && !merged
}

function toRow({ kind, id, name, place, project, quantity, day: found }: Found): Row {
  const record = isKind(kind) ? kinds[kind].find(id) : undefined
  const facts: Facts = record && isKind(kind) ? (kinds[kind].facts?.(record) ?? {}) : {}
  const company = record && isKind(kind) ? companyNameOf(kind, record) : undefined
  const told = { from: found, quantity, ...facts, place, project, company }
  const filled = Object.entries(told).filter(
    ([, value]) => value !== undefined && value !== null && value !== '',
  )
  return { kind, id, name, ...Object.fromEntries(filled) }
}

/** All records of a kind, the latest first. */
function list(kind: KindName): Row[] {
  const records = kind === 'contact' ? getContacts() : getLoaded(kinds[kind].records)
  return records
    .filter(isThere)
    .map((record) => toRow({ kind, id: record.id, name: nameOfKind(kind, record) }))
    .sort((a, b) => (b.from ?? '').localeCompare(a.from ?? '') || a.name.localeCompare(b.name))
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
    locked: z
      .array(z.string())
      .optional()
      .describe('Kinds that only the password of the user opens: unknown, not none'),
  }),
  async run({ text, kind, from, to, status, cursor: start }, { account }) {
    return account.read(async () => {
      const answer = text?.trim() ? await search(text) : null
      const ofServer = isServerList(kind) ? await serverLists[kind]() : null
      if (!answer && !ofServer && !(kind && isKind(kind)))
        throw new ToolError(
          'INVALID',
          `Name a text, or one of these kinds: ${[...kindNames, ...Object.keys(serverLists)].join(', ')}.`,
        )
      const isCalled = ({ name, place = '' }: Row) =>
        `${name} ${place}`.toLowerCase().includes(text?.trim().toLowerCase() ?? '')
      const found = ofServer
        ? ofServer.filter(isCalled)
        : answer
          ? answer.found.filter((one) => !kind || one.kind === kind).map(toRow)
          : list(kind as KindName)
      const rows = found.filter(
        (one) =>
          (!status || one.status === status) &&
          (!from || (one.to ?? one.from ?? '') >= from) &&
          (!to || (!!one.from && one.from.slice(0, 10) <= to)),
      )
      const locked = namesOfKinds(account.lockedKinds())
      return {
        ...pageOf(rows, start),
        ...(answer?.meant && { meant: answer.meant }),
        ...(locked.length && { locked }),
      }
    })
  },
})
