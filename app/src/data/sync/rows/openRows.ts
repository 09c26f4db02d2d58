import type { Change } from '@/data/changes'
import { type CommonVersion, commonVersions, type SealedRow, sealedRows } from '@/data/records/syncMarks'
import { isRecord } from '@/shared/utils/plain'
import { entityKey, nameOfEntity } from '../entityKey'
import { marksOf } from '../marksOf'
import type { OutboxItem } from '../outbox/outbox'
import { readData } from '../readData'
import { findKind } from '../syncedKinds'
import type { SyncPorts } from '../syncPorts'
import type { OpAnswer, SyncRow } from '../syncServer'
import { holdsSecrets, openRecord, readableOf } from './secrets'

type Ports = Pick<SyncPorts, 'state' | 'vault'>

/** Decrypts rows. Those whose key is missing are put aside as they are, until somebody has it. */
export async function openRows({ state, vault }: Ports, rows: readonly SyncRow[]): Promise<SyncRow[]> {
  const open = async (row: SyncRow) => {
    const opened = row.deleted ? { value: null } : await openRecord(vault, row.data)
    return opened && { ...row, data: opened.value, form: opened.form }
  }
  const opened = await Promise.all(rows.map(open))
  state.commit(
    rows.flatMap((row, index): Change[] => {
      const id = entityKey(row.type, row.entity_id)
      const { version, sealed: before } = marksOf(state, row.type, row.entity_id)
      const isKnown = version?.rev === row.rev && version.hash === row.hash
      return opened[index] || isKnown || before?.row.rev === row.rev
        ? []
        : [
            { key: sealedRows.key, id, before, after: { id, row } },
            ...(version ? [] : showReadable(state, row)),
          ]
    }),
  )
  return opened.filter((row) => row !== null)
}

/** Shows on a new device what is readable without a key. The record isn't sent from here before its whole row is in. */
function showReadable(state: SyncPorts['state'], row: SyncRow): Change[] {
  const { type, entity_id: id, data, schema_version: schemaVersion } = row
  const kind = findKind(type)
  const readable = kind && readData(kind, readableOf(data), schemaVersion)
  if (!readable) return []
  const before = state.read(kind.key, id)
  return [{ key: kind.key, id, before, after: { ...readable, ...before } }]
}

/** Answers what can be taken in: confirmations of changes, and rows that can be read. */
export async function openAnswers(
  answers: readonly OpAnswer[],
  open: (rows: readonly SyncRow[]) => Promise<readonly SyncRow[]>,
): Promise<OpAnswer[]> {
  const rows = await open(answers.flatMap((answer) => ('row' in answer && answer.row) || []))
  const byKey = new Map(rows.map((row) => [entityKey(row.type, row.entity_id), row]))
  return answers.flatMap((answer) => {
    if (!('row' in answer && answer.row)) return [answer]
    const row = byKey.get(entityKey(answer.type, answer.entity_id))
    return row ? [{ ...answer, row }] : []
  })
}

/** Whether a record can't be sent before the person has unlocked it. A deletion has no content, and always can. */
export function isLocked({ state, vault }: Ports, { type, entityId }: Pick<OutboxItem, 'type' | 'entityId'>) {
  if (marksOf(state, type, entityId).sealed) return true
  const kind = findKind(type)
  const record = kind && vault.getForm() === null && state.read(kind.key, entityId)
  return !!record && holdsSecrets(kind, record)
}

export const readSealedRows = ({ state }: Pick<SyncPorts, 'state'>): SyncRow[] =>
  (state.readAll(sealedRows.key) as SealedRow[]).map(({ row }) => row)

export function isInOtherForm(
  { vault }: Pick<SyncPorts, 'vault'>,
  { type, data, deleted, form }: SyncRow,
): boolean {
  const kind = findKind(type)
  return !deleted && isRecord(data) && !!kind && holdsSecrets(kind, data) && form !== vault.getForm()
}

/** Finds sensitive records that the server has encrypted in another way than the person wants by now. */
export function findOtherForms({ state, vault, clock }: Ports & Pick<SyncPorts, 'clock'>): OutboxItem[] {
  const form = vault.getForm()
  if (!form) return []
  return (state.readAll(commonVersions.key) as CommonVersion[]).flatMap((version): OutboxItem[] => {
    const [type, entityId] = nameOfEntity(version.id)
    const kind = version.form === form ? undefined : findKind(type)
    const record = kind?.sensitiveFields ? state.read(kind.key, entityId) : {}
    return kind && record && holdsSecrets(kind, record)
      ? [{ type, entityId, operation: 'write', timestamp: clock.now() }]
      : []
  })
}
