import { useMemo } from 'react'
import { receivedRecords, useIfLoaded } from '@/core/records'
import { useAppState } from '@/core/state'
import { type SyncQuestion, syncQuestions } from '@/data/records/syncMarks'
import { settingRecords, withSettingRecords } from '@/data/storage/settingRecords'
import { entityKey, findKind } from '@/data/sync'
import {
  foldQuestions,
  type OpenQuestion,
  sortQuestions,
  toOpenQuestion,
} from '@/data/sync/conflicts/openQuestions'

/** What two devices changed in one record at the same time. */
export interface RecordQuestions {
  /** The key of its kind. */
  kind: string
  entityId: string
  record: object
  questions: OpenQuestion[]
}

const records = withSettingRecords({ ...receivedRecords, saved: async () => {} }, settingRecords)

function groupByRecord(stored: readonly SyncQuestion[]): RecordQuestions[] {
  const groups = new Map<string, RecordQuestions>()
  for (const question of stored) {
    const { type, entityId } = question
    const kind = findKind(type)?.key
    const record = kind && records.read(kind, entityId)
    const open = record && toOpenQuestion(record, question)
    if (!kind || !open) continue
    const group = groups.get(entityKey(type, entityId)) ?? { kind, entityId, record, questions: [] }
    group.questions.push(open)
    groups.set(entityKey(type, entityId), group)
  }
  return [...groups.values()]
    .map((group) => ({ ...group, questions: sortQuestions(group.record, foldQuestions(group.questions)) }))
    .filter(({ questions }) => questions.length)
}

const none: readonly SyncQuestion[] = []

/** The questions that wait for a person. One whose value was edited since is answered. */
export function useOpenQuestions(): RecordQuestions[] {
  const stored = useIfLoaded(syncQuestions) ?? none
  // Without questions no edit concerns this.
  const state = useAppState((current) => (stored.length ? current : null))
  return useMemo(() => (state ? groupByRecord(stored) : []), [state, stored])
}
