import { KeyRound, RotateCw } from 'lucide-react'
import { useState } from 'react'
import { aiState, useAiIntegration } from '@/core/ai'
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
  const [isUnlocking, setIsUnlocking] = useState(false)
  if (!isOn) return null
  if (isLocked)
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
