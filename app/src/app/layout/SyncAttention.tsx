import { CircleHelp, CloudAlert, Lock, type LucideIcon } from 'lucide-react'
import { useSyncExternalStore } from 'react'
import { SYNC_EVENTS, syncEngine, syncEngineState } from '@/data/sync'
import { useTranslation } from '@/i18n'
import { useDeadletterCount } from '@/shared/hooks/sync/useDeadletterCount'
import { useOpenQuestions } from '@/shared/hooks/sync/useOpenQuestions'
import { eventBus } from '@/shared/services/eventBus'
import './SyncAttention.css'

const subscribe = (listener: () => void) => syncEngine.subscribe(SYNC_EVENTS.STATUS_CHANGED, listener)

/** What waits for a person beside the sync status: values changed on two devices, changes that were refused, and locked records. */
export default function SyncAttention() {
  const { t } = useTranslation()
  const questions = useOpenQuestions().reduce((sum, { questions: ofRecord }) => sum + ofRecord.length, 0)
  const refused = useDeadletterCount()
  const locked = useSyncExternalStore(subscribe, () => syncEngineState.lockedCount)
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
