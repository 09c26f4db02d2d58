import { CloudOff, SendHorizontal } from 'lucide-react'
import { type KeyboardEvent, useRef, useState } from 'react'
import { askCollab } from '@/core/collab/askCollab'
import { type ChatMessage, sendMessage } from '@/data/collab/chat/chatMessages'
import { keepDraft, readDraft } from '@/data/collab/chat/drafts'
import { enqueueSideEffect } from '@/data/sync/side-effects/queue'
import { useTranslation } from '@/i18n'
import { Button, IconButton, TextArea } from '@/shared/components'
import { sharingError } from '@/shared/components/collab/sharingError'
import { useUnsent } from './useUnsent'

const longestMessage = 8000
const mostOffered = 5

interface ComposerProps {
  projectId: string
  /** Whom "@" offers. */
  names: readonly string[]
  onSent: (message: ChatMessage) => void
  /** Some that waited for a network have left. */
  onLeft: () => void
}

interface Waiting {
  id: string
  text: string
}

/** People write on while a message travels. What can't be sent comes back into the field. */
export function Composer({ projectId, names, onSent, onLeft }: ComposerProps) {
  const { t } = useTranslation()
  const [text, setText] = useState(() => readDraft(projectId))
  const [waiting, setWaiting] = useState<readonly Waiting[]>([])
  const unsent = useUnsent(projectId, onLeft)
  const [error, setError] = useState('')
  const field = useRef<HTMLTextAreaElement>(null)
  /** A text that is sent again keeps its id, so that it is there once. */
  const failed = useRef<Waiting | null>(null)
  const queue = useRef<readonly Waiting[]>([])

  const change = (next: string) => {
    keepDraft(projectId, next)
    setText(next)
  }

  const typed = /(?:^|\s)@([^@\n]*)$/.exec(text)?.[1]
  const offered =
    typed === undefined
      ? []
      : names
          .filter((name) => name.toLowerCase().startsWith(typed.toLowerCase()) && name.length > typed.length)
          .slice(0, mostOffered)
  const call = (name: string) => {
    change(`${text.slice(0, text.length - (typed?.length ?? 0))}${name} `)
    field.current?.focus()
  }

  const wait = (next: readonly Waiting[]) => {
    queue.current = next
    setWaiting(next)
  }

  async function send() {
    const sent = text.trim()
    if (!sent) return
    const isRunning = queue.current.length > 0
    const id = failed.current?.text === sent ? failed.current.id : crypto.randomUUID()
    wait([...queue.current, { id, text: sent }])
    change('')
    setError('')
    if (isRunning) return
    try {
      for (let next = queue.current[0]; next; next = queue.current[0]) {
        const message = next
        onSent(await askCollab((client) => sendMessage(client, projectId, message.id, message.text)))
        wait(queue.current.slice(1))
      }
      failed.current = null
    } catch (failure) {
      const rest = queue.current
      wait([])
      if (!navigator.onLine) {
        for (const message of rest)
          await enqueueSideEffect('chat-message', { ...message, projectId }, { clientToken: message.id })
        return
      }
      failed.current = rest[0] ?? null
      change([...rest.map((message) => message.text), readDraft(projectId)].filter(Boolean).join('\n'))
      setError(sharingError(t, failure))
    }
  }

  const onKeyDown = (event: KeyboardEvent) => {
    if (event.nativeEvent.isComposing) return
    const [first] = offered
    if (event.key === 'Tab' && first && typed && !event.shiftKey) {
      event.preventDefault()
      call(first)
    } else if (event.key === 'Enter' && !event.shiftKey) {
      event.preventDefault()
      void send()
    }
  }

  return (
    <div className="chat-composer">
      {offered.length > 0 && (
        <fieldset className="chat-names" aria-label={t('chat.mention', 'Mention')}>
          {offered.map((name) => (
            <Button key={name} size="sm" onClick={() => call(name)}>
              @{name}
            </Button>
          ))}
        </fieldset>
      )}
      {unsent.map((message) => (
        <p key={message.id} className="muted line">
          <CloudOff aria-hidden="true" />
          <span className="clip">{message.text}</span>
          <span className="sr-only">{t('chat.unsent', 'Waits for a network')}</span>
        </p>
      ))}
      {waiting.map((message) => (
        <p key={message.id} className="muted clip">
          {message.text}
        </p>
      ))}
      <div className="line">
        <TextArea
          ref={field}
          className="grow"
          rows={1}
          aria-label={t('chat.write', 'Message')}
          placeholder={t('chat.write', 'Message')}
          enterKeyHint="send"
          maxLength={longestMessage}
          value={text}
          onChange={change}
          onKeyDown={onKeyDown}
          error={error}
        />
        <IconButton
          icon={SendHorizontal}
          variant="primary"
          label={t('chat.send', 'Send')}
          busy={waiting.length > 0 && !text.trim()}
          disabled={!text.trim() && !waiting.length}
          onClick={() => void send()}
        />
      </div>
    </div>
  )
}
