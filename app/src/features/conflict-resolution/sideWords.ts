import { getProjectAccess } from '@/core/collab'
import { getCurrentUid } from '@/data/auth'
import type { Translate } from '@/i18n'
import type { RecordQuestions } from '@/shared/hooks/sync/useOpenQuestions'

/**
 * In a shared project the other value is mostly that of a colleague, and sometimes that of one's own other device. Where nobody
 * knows, nobody is named.
 */
export function sideWords(
  t: Translate,
  { kind, entityId, questions }: Pick<RecordQuestions, 'kind' | 'entityId' | 'questions'>,
) {
  const isOwn = questions.every(({ writtenBy }) => writtenBy === getCurrentUid())
  const isKnown = questions.every(({ writtenBy }) => writtenBy)
  const isShared = kind === 'projects' && getProjectAccess(entityId).isShared && isKnown && !isOwn
  return isShared
    ? {
        isShared,
        local: t('sync.conflict.keepMine', 'Keep My Changes'),
        remote: t('sync.conflict.useTheirs', 'Use Their Changes'),
      }
    : {
        isShared,
        local: t('sync.conflict.keepLocal', 'Keep Local'),
        remote: t('sync.conflict.useCloud', 'Use Cloud'),
      }
}
