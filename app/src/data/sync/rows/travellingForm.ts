import type { SyncedKind } from '../syncedKinds'
import { splitProjectVersions } from '../versions/projectVersionRows'

/** The part of a record that travels under its name. Devices compare it, and the server keeps it. */
export async function travellingForm(
  { key, unsynced = [] }: SyncedKind,
  record: object | undefined,
): Promise<object | undefined> {
  if (!record) return undefined
  if (key === 'projects') return (await splitProjectVersions(record)).slimProject
  if (!unsynced.some((field) => field in record)) return record
  return Object.fromEntries(Object.entries(record).filter(([field]) => !unsynced.includes(field)))
}

/** Adds to a received record the fields that this device keeps to itself. */
export function withOwnFields<T extends object>(
  { unsynced = [] }: SyncedKind,
  received: T,
  mine: object | undefined,
): T {
  if (!mine || !unsynced.length) return received
  const own = Object.entries(mine).filter(([field]) => unsynced.includes(field))
  return { ...received, ...Object.fromEntries(own) }
}
