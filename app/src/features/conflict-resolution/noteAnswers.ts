import { addRecord, getRecords, removeRecord } from '@/core/records'
import { getAuthState } from '@/data/auth'
import { findRow } from '@/data/changes'
import { recordKinds } from '@/data/records'
import { answersKeptForMs, syncAnswers } from '@/data/records/syncAnswers'
import type { Translate } from '@/i18n'
import { conflictPathLabel } from '@/shared/components/placeWords'
import { describeField, nameOf } from '@/shared/components/recordWords'
import type { RecordQuestions } from '@/shared/hooks/sync/useOpenQuestions'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import type { Choice } from './choices'

/** Writes down what stayed and what went, in the words of the question, and forgets what was answered long ago. */
export function noteAnswers(
  t: Translate,
  asked: RecordQuestions,
  choices: ReadonlyMap<string, Choice>,
): void {
  const { kind, entityId, record, questions } = asked
  const user = getAuthState().user
  const decidedAt = nowIso()
  for (const { id, path, local, remote, inUse } of questions) {
    const words = (value: unknown) =>
      value === undefined || value === null
        ? t('sync.conflict.deleted', 'Deleted')
        : describeField(t, path, value, (rowId) => nameOf(findRow(record, rowId)) || rowId)
    const both = [words(local), words(remote)].join(' · ')
    const choice = choices.get(id) ?? inUse
    const [stayed, went] =
      typeof choice === 'object'
        ? [choice.typed, both]
        : choice === 'both'
          ? [both, '']
          : choice === 'local'
            ? [words(local), words(remote)]
            : [words(remote), words(local)]
    addRecord(syncAnswers, {
      id: generateId(),
      type: recordKinds.get(kind)?.syncsAs ?? kind,
      entityId,
      ...conflictPathLabel(t, asked, path, local ?? remote),
      stayed,
      went,
      wentFrom: choice === 'local' ? 'remote' : 'local',
      decidedBy: user?.displayName || user?.email || '',
      decidedAt,
    })
  }
  const oldest = Date.now() - answersKeptForMs
  for (const answer of getRecords(syncAnswers)) {
    if (Date.parse(answer.decidedAt) < oldest) removeRecord(syncAnswers, answer.id)
  }
}
