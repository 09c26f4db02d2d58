import type { ReadRecord, StateChange } from '@/data/persistence'
import { getLists } from '@/data/records'
import type { SaveGuard } from '../recordKind'

type RecordChange = Extract<StateChange, { kind: 'record' }>

const isRemoval = (change: RecordChange) => change.value === undefined

/** Each guard sees only the records that the save touches in a way it cares about. */
const getGuards = () => getLists().flatMap(({ key, guard }) => (guard ? [{ key, ...guard }] : []))

const isTouched = (change: StateChange, { key, concerns }: Pick<SaveGuard, 'concerns'> & { key: string }) =>
  change.kind === 'record' && change.key === key && isRemoval(change) === (concerns === 'removals')

/** Takes back what a save would lose although it must stay. Runs inside the save's own transaction. */
export async function guardChanges(
  changes: readonly StateChange[],
  reason: string,
  read: ReadRecord,
): Promise<readonly StateChange[]> {
  let guarded = changes
  for (const guard of getGuards()) {
    const { key } = guard
    const touched = changes.filter((change): change is RecordChange => isTouched(change, guard))
    if (!touched.length) continue
    const readTouched = async () =>
      (await Promise.all(touched.map(({ id }) => read(key, id)))).filter((record) => record !== undefined)
    const edited = touched.flatMap(({ value }) => value ?? [])
    const records = await guard.restore(edited, readTouched, reason)
    if (!records) continue
    const byId = new Map(records.map((record) => [record.id, record]))
    guarded = guarded.map((change) => {
      const value = change.kind === 'record' && change.key === key ? byId.get(change.id) : undefined
      return value && change.kind === 'record' && value !== change.value ? { ...change, value } : change
    })
  }
  return guarded
}
