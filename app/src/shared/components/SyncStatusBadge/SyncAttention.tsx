import { CircleHelp, Lock } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { useOpenQuestions } from '@/shared/hooks/sync/useOpenQuestions'
import { useSyncStatus } from '@/shared/hooks/sync/useSyncStatus'
import { eventBus } from '@/shared/services/eventBus'
import { DeadletterStatusPill, Pill } from './DeadletterStatusPill'
import './SyncAttention.css'

/** What waits for a person: values changed on two devices, changes that were refused, and locked records. */
export default function SyncAttention() {
  const { t } = useTranslation()
  const questions = useOpenQuestions().reduce((sum, { questions: ofRecord }) => sum + ofRecord.length, 0)
  const { lockedCount: locked } = useSyncStatus()
  return (
    <div className="sync-pills">
      {questions > 0 && (
        <Pill
          icon={CircleHelp}
          count={questions}
          label={
            questions === 1
              ? t('sync.pill.questionOne', 'One value changed on two devices')
              : t('sync.pill.questions', '{count} values changed on two devices', { count: questions })
          }
          onClick={() => eventBus.publish('sync:questions-open', {})}
        />
      )}
      <DeadletterStatusPill />
      {locked > 0 && (
        <Pill
          icon={Lock}
          count={locked}
          label={
            locked === 1
              ? t('sync.pill.lockedOne', 'One record waits for your encryption password')
              : t('sync.pill.locked', '{count} records wait for your encryption password', { count: locked })
          }
          onClick={() => eventBus.publish('encryption:unlock')}
        />
      )}
    </div>
  )
}
