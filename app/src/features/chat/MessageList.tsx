import type { ComponentProps } from 'react'
import { useTranslation } from '@/i18n'
import { Button, EmptyState } from '@/shared/components'
import { MessageLines } from './MessageLines'

interface MessageListProps extends Omit<ComponentProps<typeof MessageLines>, 'label'> {
  hasOlder: boolean
  older: 'idle' | 'loading' | 'failed'
  loadOlder: () => Promise<void>
}

export function MessageList({ hasOlder, older, loadOlder, ...lines }: MessageListProps) {
  const { t } = useTranslation()
  // Screen readers tell of what comes into an element that is there already, such as the first message.
  if (!lines.messages.length) {
    return (
      <div className="chat-talk" aria-live="polite">
        <EmptyState
          title={t('chat.empty.title', 'Nobody has written yet')}
          description={t('chat.empty.text', 'Everybody who plans this project reads what you write here.')}
        />
      </div>
    )
  }
  return (
    // Scrolls from its end: the newest stays in view, and older ones come in above without a jump.
    <div className="chat-talk" aria-live="polite">
      <div>
        {hasOlder && (
          <div className="chat-older">
            <Button variant="quiet" busy={older === 'loading'} onClick={() => void loadOlder()}>
              {t('chat.older', 'Show older messages')}
            </Button>
            {older === 'failed' && (
              <p role="alert" className="text-error">
                {t('chat.olderFailed', 'They could not be loaded. Try again.')}
              </p>
            )}
          </div>
        )}
        <MessageLines {...lines} label={t('chat.messages', 'Messages')} />
      </div>
    </div>
  )
}
