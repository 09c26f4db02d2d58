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

/** A record as an assistant reads it: whatever it names by an id has its name too. */
export function describeRecord(kind: RecordKind, record: object): Record<string, unknown> {
  // Own gear may be called like its device: all of them are read once for the whole record.
  const titleOf = readGearTitle()
  const nameIn = (list: string, id: string): string | undefined => {
    const named = findRecord(list, id)
    return list === ownedGear.key && named ? titleOf(named as OwnedGearItem) : nameOf(named)
  }
  const describe = (value: unknown, references: References): unknown => {
    if (Array.isArray(value)) return value.map((entry) => describe(entry, references))
    if (!isRecord(value)) return value
    const fields = Object.entries(value).filter(isForPeople)
    return Object.fromEntries(
      fields.flatMap(([field, entry]) => {
        const named = references[field]
        const name = typeof named === 'string' && typeof entry === 'string' ? nameIn(named, entry) : undefined
        const told = name
          ? { id: entry, name }
          : describe(entry, isRecord(named) ? { ...references, ...named } : references)
        return isEmpty(told) ? [] : [[field, told]]
      }),
    )
  }
  return describe(record, kind.refersTo ?? {}) as Record<string, unknown>
}
