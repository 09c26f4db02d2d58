import { getProjectAccess } from '@/core/collab'
import type { Translate } from '@/i18n'
import type { RecordQuestions } from '@/shared/hooks/sync/useOpenQuestions'

/** In a shared project the other value is that of a colleague, not of one's other device. */
export function sideWords(t: Translate, { kind, entityId }: Pick<RecordQuestions, 'kind' | 'entityId'>) {
  const isShared = kind === 'projects' && getProjectAccess(entityId).isShared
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
