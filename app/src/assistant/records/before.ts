import { isRecord } from '@/shared/utils/plain'
import type { createRemovals } from '../account/removals'
import { ToolError } from '../account/ToolError'
import { need } from './kinds'

/** Of what stood there, what a call has named: saved as it is, it takes back that call and nothing else. */
export function namedBefore(given: object, told: Record<string, unknown>): Record<string, unknown> {
  const named = Object.entries(given).filter(([field, value]) => value !== undefined && field in told)
  return Object.fromEntries(
    named.map(([field, value]) => {
      const before = told[field]
      return [field, isRecord(value) && isRecord(before) ? namedBefore(value, before) : before]
    }),
  )
}

export type Removals = ReturnType<typeof createRemovals>

interface Party<Fields> {
  /** Under which somebody is kept who isn't in the address book, with the id of the record. */
  place: [kind: string, recordId: string]
  removals: Removals
  /** Who stands in the record now, where that is nobody of the address book. */
  typed: Fields | undefined
  nobody: Fields
  read: (contactId: string) => Fields
}

/** Puts a contact into a record. null takes one out again, and brings back whoever was typed there before. */
export async function changeParty<Fields extends object>(
  contactId: string | null | undefined,
  { place: [kind, recordId], removals, typed, nobody, read }: Party<Fields>,
): Promise<Fields | undefined> {
  if (contactId === undefined || (contactId === null && typed)) return undefined
  if (contactId === null) return ((await removals.find(kind, recordId)) as Fields | null) ?? nobody
  if (typed) await removals.keep(kind, recordId, typed)
  return read(need('contact', contactId).id)
}

interface GivenLine {
  id?: string | undefined
  remove?: boolean | undefined
}

interface LineWays<Line, Given> {
  /** Under which lines that are taken out are kept, with the id of their record. */
  place: [kind: string, recordId: string]
  removals: Removals
  make: (given: Given) => Line
  change: (line: Line, given: Given) => Line
  /** What can be changed of a line, under the names that the tool takes. */
  tell: (line: Line) => Record<string, unknown>
}

interface Removed<Line> {
  line: Line
  index: number
}

/** Changes, adds, takes out and puts back the lines that are named; `before` takes all of it back. */
export async function changeLines<Line extends { id: string }, Given extends GivenLine>(
  known: readonly Line[],
  given: readonly Given[],
  { place: [kind, recordId], removals, make, change, tell }: LineWays<Line, Given>,
): Promise<{ lines: Line[]; before: object[] }> {
  const lines = [...known]
  const before: object[] = []
  for (const one of given) {
    const index = lines.findIndex(({ id }) => id === one.id)
    const there = lines[index]
    const key = `${recordId}/${one.id}`
    if (!one.id) {
      const made = make(one)
      lines.push(made)
      before.push({ id: made.id, remove: true })
    } else if (!there) {
      const removed = one.remove ? undefined : ((await removals.find(kind, key)) as Removed<Line> | undefined)
      if (!removed) throw new ToolError('NOT_FOUND', `There is no line "${one.id}".`)
      lines.splice(removed.index, 0, change(removed.line, one))
      before.push({ id: one.id, remove: true })
    } else if (one.remove) {
      await removals.keep(kind, key, { line: there, index } satisfies Removed<Line>)
      lines.splice(index, 1)
      before.push({ id: one.id, ...tell(there) })
    } else {
      lines[index] = change(there, one)
      before.push({ id: one.id, ...namedBefore(one, tell(there)) })
    }
  }
  // What was taken out last comes back first, or it would stand at another place.
  return { lines, before: before.reverse() }
}
