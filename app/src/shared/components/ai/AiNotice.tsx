import { KeyRound, RotateCw } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { aiState, useAiIntegration, useAiKeys } from '@/core/ai'
import { useSingle } from '@/core/records'
import { preferences } from '@/data/records/preferences'
import { useTranslation } from '@/i18n'
import { Button } from '../Button'
import { Notice } from '../Notice'
import { aiFailureText } from './aiFailureText'
import { UnlockAiDialog } from './UnlockAiDialog'

interface AiNoticeProps {
  /** Reads the paper again, once the key is unlocked or after a failure. */
  onRetry?: () => void
}

/** Says what the AI needs before it can read here. Nothing for people who have switched none on. */
export function AiNotice({ onRetry }: AiNoticeProps) {
  const { t } = useTranslation()
  const { isOn, isLocked, failure } = useAiIntegration()
  const keys = useAiKeys()
  const { ai } = useSingle(preferences)
  const [isUnlocking, setIsUnlocking] = useState(false)
  if (!isOn) return null
  if (isLocked && keys && !keys.some((provider) => provider === ai?.provider)) {
    return (
      <Notice>
        {t('ai.unlock.keyMissing', 'Your AI has no key yet.')}{' '}
        <Link to="/settings#ai">{t('billing.services.enter', 'Enter key')}</Link>
      </Notice>
    )
  }
  if (isLocked) {
    return (
      <>
        <Notice
          actions={
            <Button icon={KeyRound} onClick={() => setIsUnlocking(true)}>
              {t('ai.unlock.action', 'Unlock')}
            </Button>
          }
        >
          {t('ai.unlock.needed', 'Your AI reads along once you unlock its key.')}
        </Notice>
        {isUnlocking && <UnlockAiDialog onUnlocked={onRetry} onClose={() => setIsUnlocking(false)} />}
      </>
    )
  }
  if (!failure) return null
  return (
    <Notice
      tone="warning"
      onClose={() => aiState.setState({ failure: null })}
      actions={
        onRetry && (
          <Button icon={RotateCw} onClick={onRetry}>
            {t('ai.retry', 'Try again')}
          </Button>
        )
      }
    >
      {aiFailureText(t, failure)}
    </Notice>
  )
}
