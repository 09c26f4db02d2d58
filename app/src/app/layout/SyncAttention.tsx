import { CircleHelp, CloudAlert, type LucideIcon } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { useDeadletterCount } from '@/shared/hooks/sync/useDeadletterCount'
import { useOpenQuestions } from '@/shared/hooks/sync/useOpenQuestions'
import { eventBus } from '@/shared/services/eventBus'
import './SyncAttention.css'

/** What waits for a person beside the sync status: values changed on two devices, and changes that were refused. */
export default function SyncAttention() {
  const { t } = useTranslation()
  const questions = useOpenQuestions().reduce((sum, { questions: ofRecord }) => sum + ofRecord.length, 0)
  const refused = useDeadletterCount()
  return (
    <>
      {questions > 0 && (
        <Pill
          icon={CircleHelp}
          count={questions}
          label={
            questions === 1
              ? t('sync.pill.questionOne', 'One value changed on two devices')
              : t('sync.pill.questions', '{count} values changed on two devices', { count: questions })
          }
          onClick={() => eventBus.publish('sync:questions-open')}
        />
      )}
      {refused > 0 && (
        <Pill
          icon={CloudAlert}
          count={refused}
          label={
            refused === 1
              ? t('deadletter.badge.label', '{count} change needs attention', { count: refused })
              : t('deadletter.badge.labelPlural', '{count} changes need attention', { count: refused })
          }
          onClick={() => eventBus.publish('sync:deadletter-open')}
        />
      )}
    </>
  )
}

interface PillProps {
  icon: LucideIcon
  count: number
  label: string
  onClick: () => void
}

function Pill({ icon: Icon, count, label, onClick }: PillProps) {
  return (
    <button type="button" className="sync-pill" aria-label={label} title={label} onClick={onClick}>
      <Icon size={14} />
      <span className="num">{count}</span>
    </button>
  )
}
