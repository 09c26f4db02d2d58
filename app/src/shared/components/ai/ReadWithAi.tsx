import { Sparkles } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useAiIntegration } from '@/core/ai'
import { useTranslation } from '@/i18n'
import { Button } from '../Button'
import { Notice } from '../Notice'
import { AiNotice } from './AiNotice'

interface ReadWithAiProps {
  disabled?: boolean
  read: (signal: AbortSignal) => Promise<unknown>
  /** What the last reading has missed: the button then tries that again. */
  again?: string | false
}

/** The button that has a text read by the person's AI; it ends with the dialog around it. */
export function ReadWithAi({ disabled = false, read, again = false }: ReadWithAiProps) {
  const { t } = useTranslation()
  const { isOn, isLocked } = useAiIntegration()
  const [isBusy, setIsBusy] = useState(false)
  const stop = useRef<AbortController>(null)
  useEffect(() => () => stop.current?.abort(), [])
  if (!isOn) return null
  const begin = async () => {
    const running = new AbortController()
    stop.current = running
    setIsBusy(true)
    await read(running.signal).finally(() => setIsBusy(false))
  }
  return (
    <>
      <AiNotice />
      {again && !isBusy && <Notice tone="warning">{again}</Notice>}
      {!isLocked && (
        <div className="line">
          <Button icon={Sparkles} busy={isBusy} disabled={disabled} onClick={() => void begin()}>
            {isBusy
              ? t('ai.reading', 'The AI is reading…')
              : again
                ? t('ui.tryAgain', 'Try again')
                : t('ai.read', 'Read with AI')}
          </Button>
          {isBusy && (
            <Button variant="quiet" onClick={() => stop.current?.abort()}>
              {t('ui.cancel', 'Cancel')}
            </Button>
          )}
        </div>
      )}
    </>
  )
}
