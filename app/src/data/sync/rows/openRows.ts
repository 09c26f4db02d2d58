import type { Change } from '@/data/changes'
import { type CommonVersion, commonVersions, type SealedRow, sealedRows } from '@/data/records/syncMarks'
import { entityKey, nameOfEntity } from '../entityKey'
import { marksOf } from '../marksOf'
import type { OutboxItem } from '../outbox/outbox'
import { findKind } from '../syncedKinds'
import type { SyncPorts } from '../syncPorts'
import type { OpAnswer, SyncRow } from '../syncServer'

type Ports = Pick<SyncPorts, 'state' | 'vault'>

/** Rows in plain form. Those whose key is missing are put aside as they are, until somebody has it. */
export async function openRows({ state, vault }: Ports, rows: readonly SyncRow[]): Promise<SyncRow[]> {
  const open = async (row: SyncRow) => {
    const opened = row.deleted ? { value: null } : await vault.open(row.data)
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
        : [{ key: sealedRows.key, id, before, after: { id, row } }]
    }),
  )
  return opened.filter((row) => row !== null)
}

/** Those that can be taken in: what was written, and rows that can be read. */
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

/** Whether a record can't be sent before the person has unlocked it. Without content, as when deleted, it can. */
export function isLocked({ state, vault }: Ports, { type, entityId }: Pick<OutboxItem, 'type' | 'entityId'>) {
  if (marksOf(state, type, entityId).sealed) return true
  const kind = findKind(type)
  return !!kind?.isSensitive && vault.getForm() === null && !!state.read(kind.key, entityId)
}

export const readSealedRows = ({ state }: Pick<SyncPorts, 'state'>): SyncRow[] =>
  (state.readAll(sealedRows.key) as SealedRow[]).map(({ row }) => row)

export const isInOtherForm = (
  { vault }: Pick<SyncPorts, 'vault'>,
  { type, deleted, form }: SyncRow,
): boolean => !deleted && !!findKind(type)?.isSensitive && form !== vault.getForm()

/** Sensitive records that the server has in another form than this person wants by now. */
export function findOtherForms({ state, vault, clock }: Ports & Pick<SyncPorts, 'clock'>): OutboxItem[] {
  const form = vault.getForm()
  if (!form) return []
  return (state.readAll(commonVersions.key) as CommonVersion[]).flatMap((version): OutboxItem[] => {
    const [type, entityId] = nameOfEntity(version.id)
    const isDue = findKind(type)?.isSensitive && version.form !== form
    return isDue ? [{ type, entityId, operation: 'write', timestamp: clock.now() }] : []
  })
}
