import { mapReferences } from '@/data/mapReferences'
import type { RecordKind } from '@/data/recordKind'
import { recordKinds } from '@/data/records'
import { createBreather } from '@/shared/utils/inSlices'
import { loadWholeState } from './loadRecords'

/**
 * Every id by which records name one of `to`, also in archived projects, the trash and long lists. `but` are kinds that
 * merely remember, and keep nothing in use.
 */
export async function referencedIds(to: string, but: readonly string[] = []): Promise<ReadonlySet<string>> {
  const state = (await loadWholeState())()
  const found = new Set<string>()
  const note = (id: string) => {
    found.add(id)
    return id
  }
  const breathe = createBreather()
  const look = async (kind: RecordKind, value: unknown) => {
    for (const record of Array.isArray(value) ? value : [value]) {
      await breathe()
      mapReferences(record, kind, to, note)
    }
  }
  for (const kind of recordKinds.values()) {
    if (kind.key !== to && !but.includes(kind.key)) await look(kind, state[kind.key])
  }
  return found
}
