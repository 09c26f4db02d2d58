import { expect, it } from 'vitest'
import { isRecord } from '@/shared/utils/plain'
import type { References } from '../recordKind'
import { recordKinds } from '.'

const sources: Record<string, string> = import.meta.glob(
  ['./**/*.ts', '../normalizers/*.ts', '/src/types/*.ts', '../../../../common/**/*.ts', '!./**/*.test.ts'],
  { query: '?raw', import: 'default', eager: true },
)

/** What each interface says, with all that other files add to it. */
const interfaces = new Map<string, string>()
for (const source of Object.values(sources)) {
  for (const [, , name = '', body = ''] of source.matchAll(
    /^( *)(?:export )?interface (\w+)([^{]*\{\n.*?)^\1\}/gms,
  ))
    interfaces.set(name, (interfaces.get(name) ?? '') + body)
}

/** The fields of a record that look like ids, at any depth. */
function idFieldsOf(name: string, seen = new Set<string>()): string[] {
  const body = interfaces.get(name)
  if (!body || seen.has(name)) return []
  seen.add(name)
  const own = [...body.matchAll(/\b(\w+(?:Id|_id)s?)\??:/g)].map(([, field = '']) => field)
  return [...own, ...[...body.matchAll(/\b[A-Z]\w+/g)].flatMap(([other]) => idFieldsOf(other, seen))]
}

const namedIn = (references: References = {}): string[] =>
  Object.entries(references).flatMap(([field, to]) => [field, ...(isRecord(to) ? namedIn(to) : [])])

const kinds = Object.values(sources)
  .flatMap((source) => [...source.matchAll(/(?:recordList|singleRecord)<(\w+)>\('(\w+)'/g)])
  .map(([, type = '', key = '']) => ({ key, type, kind: recordKinds.get(key) }))
  .filter(({ kind, type }) => !kind?.staysHere && interfaces.has(type))

it.each(kinds)(
  'says what the ids in $key name: an import or a merge would break a link that it forgets',
  ({ type, kind }) => {
    const named = namedIn(kind?.refersTo)
    const forgotten = idFieldsOf(type).filter((field) => !named.includes(field))
    expect([...new Set(forgotten)], 'refersTo lacks these').toEqual([])
  },
)
