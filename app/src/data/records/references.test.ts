import { expect, it } from 'vitest'
import { isRecord } from '@/shared/utils/plain'
import type { References } from '../recordKind'
import { recordKinds } from '.'
import { fieldsOf, recordTypes } from './testing/fieldsOf'

const namedIn = (references: References = {}): string[] =>
  Object.entries(references).flatMap(([field, to]) => [field, ...(isRecord(to) ? namedIn(to) : [])])

const kinds = recordTypes
  .map(({ key, type }) => ({ key, type, kind: recordKinds.get(key) }))
  .filter(({ kind }) => !kind?.staysHere)

it.each(kinds)(
  'says what the ids in $key name: an import or a merge would break a link that it forgets',
  ({ type, kind }) => {
    const named = namedIn(kind?.refersTo)
    const forgotten = fieldsOf(type).filter((field) => /(?:Id|_id)s?$/.test(field) && !named.includes(field))
    expect([...new Set(forgotten)], 'refersTo lacks these').toEqual([])
  },
)
