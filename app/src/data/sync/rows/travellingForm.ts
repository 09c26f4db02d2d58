import type { SyncedKind } from '../syncedKinds'
import { splitProjectVersions } from '../versions/projectVersionRows'

/** What of a record travels under its name: by this devices compare it, and the server keeps it. */
export async function travellingForm(
  { key, unsynced = [] }: SyncedKind,
  record: object | undefined,
): Promise<object | undefined> {
  if (!record) return undefined
  if (key === 'projects') return (await splitProjectVersions(record)).slimProject
  if (!unsynced.some((field) => field in record)) return record
  return Object.fromEntries(Object.entries(record).filter(([field]) => !unsynced.includes(field)))
}

/** A received record with what this device keeps to itself. */
export function withOwnFields<T extends object>(
  { unsynced = [] }: SyncedKind,
  received: T,
  mine: object | undefined,
): T {
  if (!mine || !unsynced.length) return received
  const own = Object.entries(mine).filter(([field]) => unsynced.includes(field))
  return { ...received, ...Object.fromEntries(own) }
}
