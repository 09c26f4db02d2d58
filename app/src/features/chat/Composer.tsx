import { CloudOff, SendHorizontal } from 'lucide-react'
import { type KeyboardEvent, type RefObject, useEffect, useRef, useState } from 'react'
import { keepDraft, readDraft } from '@/data/collab/chat/drafts'
import { useTranslation } from '@/i18n'
import { Button, IconButton, TextArea } from '@/shared/components'
import { sharingError } from '@/shared/components/collab/sharingError'
import { isComposing } from '@/shared/utils/isComposing'
import { findCalled, mentions } from './mentions'

const longestMessage = 8000
const mostOffered = 5

/** A message on its way. */
export interface Waiting {
  id: string
  text: string
}

interface ComposerProps {
  projectId: string
  /** A row or a category of the gear list that people write about; the chat has none. */
  placeId?: string
  /** Names the field for screen readers. */
  label: string
  /** Whom "@" offers. */
  names: readonly string[]
  /** Was written without a network, and leaves by itself later. */
  unsent: readonly Waiting[]
  send: (message: Waiting) => Promise<void>
  /** Lets a text wait for a network. */
  queue: (message: Waiting) => Promise<unknown>
  /** For a panel that begins in the field: whoever types at once would press the first button with a space. */
  fieldRef?: RefObject<HTMLTextAreaElement | null>
}

/** People write on while a text travels. What can't be sent comes back into the field. */
export function Composer({ projectId, placeId, label, names, unsent, send, queue, fieldRef }: ComposerProps) {
  const { t } = useTranslation()
  const [text, setText] = useState(() => readDraft(projectId, placeId))
  const [waiting, setWaiting] = useState<readonly Waiting[]>([])
  const [error, setError] = useState('')
  const ownField = useRef<HTMLTextAreaElement>(null)
  const field = fieldRef ?? ownField
  /** A text that is sent again keeps its id, so that it is there once. */
  const failed = useRef<Waiting | null>(null)
  const running = useRef<readonly Waiting[]>([])

  const typing = useRef(text)
  const kept = useRef(text)

  /** A page may close while a text travels: until that has arrived it stays with what is typed. */
  const keep = () => {
    const texts = [...running.current.map((message) => message.text), typing.current]
    kept.current = texts.filter(Boolean).join('\n')
    keepDraft(projectId, kept.current, placeId)
  }

  // Another window begins with the same text: sent there, it would be sent from here once more.
  useEffect(() => {
    const follow = () => {
      const next = readDraft(projectId, placeId)
      if (next !== kept.current && typing.current === kept.current) {
        typing.current = next
        setText(next)
      }
      kept.current = next
    }
    window.addEventListener('storage', follow)
    return () => window.removeEventListener('storage', follow)
  }, [projectId, placeId])

  const change = (next: string) => {
    typing.current = next
    keep()
    setText(next)
  }

  const typed = /(?:^|\s)@([^@\n]*)$/.exec(text)?.[1]
  const offered = typed === undefined ? [] : findCalled(typed, names).slice(0, mostOffered)
  const call = (name: string) => {
    change(`${text.slice(0, text.length - (typed?.length ?? 0))}${name} `)
    field.current?.focus()
  }

  const wait = (next: readonly Waiting[]) => {
    running.current = next
    setWaiting(next)
    keep()
  }

  async function submit() {
    const sent = text.trim()
    if (!sent) return
    const isRunning = running.current.length > 0
    const id = failed.current?.text === sent ? failed.current.id : crypto.randomUUID()
    wait([...running.current, { id, text: sent }])
    change('')
    setError('')
    if (isRunning) return
    try {
      for (let next = running.current[0]; next; next = running.current[0]) {
        await send(next)
        wait(running.current.slice(1))
      }
      failed.current = null
    } catch (failure) {
      if (!navigator.onLine) {
        for (let next = running.current[0]; next; next = running.current[0]) {
          await queue(next)
          wait(running.current.slice(1))
        }
        return
      }
      const rest = running.current
      wait([])
      failed.current = rest[0] ?? null
      change([...rest.map((message) => message.text), typing.current].filter(Boolean).join('\n'))
      setError(sharingError(t, failure))
    }
  }

  const onKeyDown = (event: KeyboardEvent) => {
    if (isComposing(event)) return
    const [first] = offered
    // "@ann" calls Ann already: Enter sends it, and never makes an Anna of her.
    const isCalled = names.some((name) => mentions(`@${typed}`, name, names))
    const takesFirst = event.key === 'Tab' || (event.key === 'Enter' && !isCalled)
    if (takesFirst && first && typed && !event.shiftKey) {
      event.preventDefault()
      call(first)
    } else if (event.key === 'Enter' && !event.shiftKey) {
      event.preventDefault()
      void submit()
    }
  }

  return (
    <div className="chat-composer">
      <span className="sr-only" aria-live="polite">
        {offered.length > 0 && `${t('chat.mention', 'Mention')}: ${offered.join(', ')}`}
      </span>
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
          aria-label={label}
          placeholder={label}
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
          onClick={() => void submit()}
        />
      </div>
    </div>
  )
}
