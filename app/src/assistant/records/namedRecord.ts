import { readGearTitle } from '@/core/devices/gearTitle'
import { findRecord } from '@/core/records/read'
import type { RecordKind, References } from '@/data/recordKind'
import { type OwnedGearItem, ownedGear } from '@/data/records/ownedGear'
import { isEmpty, isRecord } from '@/shared/utils/plain'

/** Pictures, files and marks of the application say nothing to an assistant. */
const isForPeople = ([field, value]: [string, unknown]): boolean =>
  !field.startsWith('_') &&
  !/signature|blob|hash|token|photo|pending|sessionLock|statusHistory|payload|priced_as/i.test(field) &&
  !(typeof value === 'string' && (value.startsWith('data:') || value.startsWith('{')))

const nameFields = [
  'name',
  'label',
  'title',
  'invoiceNumber',
  'quoteNumber',
  'vendor',
  'description',
] as const

/** What people call a record. */
function nameOf(record: object | undefined): string | undefined {
  const values = record as Record<string, unknown> | undefined
  const found = nameFields.map((field) => values?.[field]).find((value) => typeof value === 'string' && value)
  return found as string | undefined
}

/** Own gear may be called like its device. */
function nameIn(list: string, id: string): string | undefined {
  const record = findRecord(list, id) as OwnedGearItem | undefined
  return list === ownedGear.key && record ? readGearTitle()(record) : nameOf(record)
}

function describe(value: unknown, kind: RecordKind, references: References): unknown {
  if (Array.isArray(value)) return value.map((entry) => describe(entry, kind, references))
  if (!isRecord(value)) return value
  const fields = Object.entries(value).filter(isForPeople)
  return Object.fromEntries(
    fields.flatMap(([field, entry]) => {
      const named = references[field]
      const name = typeof named === 'string' && typeof entry === 'string' ? nameIn(named, entry) : undefined
      const told = name
        ? { id: entry, name }
        : describe(entry, kind, isRecord(named) ? { ...references, ...named } : references)
      return isEmpty(told) ? [] : [[field, told]]
    }),
  )
}

/** A record as an assistant reads it: whatever it names by an id has its name too. */
export const describeRecord = (kind: RecordKind, record: object) =>
  describe(record, kind, kind.refersTo ?? {}) as Record<string, unknown>
