import type { ChatMessage } from '@/data/collab/chat/chatMessages'
import { useTranslation } from '@/i18n'
import { PersonAvatar } from '@/shared/components'
import { formatPeriodInWords, toDatetimeLocalValue, toIsoDay } from '@/shared/utils/dates'
import { splitMentions } from './mentions'

/** Lines that somebody writes in one go stand below one name. */
const oneGoMs = 5 * 60_000

const timeOfDay = (time: string) => toDatetimeLocalValue(time).slice(11)

interface MessageLinesProps {
  label: string
  /** Messages with the oldest first. */
  messages: readonly Omit<ChatMessage, 'project_id'>[]
  uid: string | undefined
  /** The names of all members, to mark where a message mentions one. */
  names: readonly string[]
  nameOf: (uid: string) => string
  photoOf: (uid: string) => string | null | undefined
}

/** What people wrote, with who and when. */
export function MessageLines({ label, messages, uid, names, nameOf, photoOf }: MessageLinesProps) {
  const { t, locale } = useTranslation()
  /** Its "tomorrow" is the day after that. */
  const writtenWords = ({ created_at, minutes_before = 0 }: (typeof messages)[number]) => {
    const writtenAt = new Date(Date.parse(created_at) - minutes_before * 60_000).toISOString()
    const day = toIsoDay(writtenAt)
    const isOfThatDay = day === toIsoDay(created_at)
    const time = timeOfDay(writtenAt)
    const when = isOfThatDay ? time : `${formatPeriodInWords(day, day, locale)}, ${time}`
    return t('chat.written', 'written {when}', { when })
  }
  return (
    <ol aria-label={label}>
      {messages.map((message, index) => {
        const before = messages[index - 1]
        const day = toIsoDay(message.created_at)
        const isNewDay = !before || toIsoDay(before.created_at) !== day
        const isLate = !!message.minutes_before
        const isHead =
          isNewDay ||
          isLate ||
          before.user_id !== message.user_id ||
          Date.parse(message.created_at) - Date.parse(before.created_at) > oneGoMs
        const name = nameOf(message.user_id)
        return (
          <li key={message.id} className={isHead ? 'is-head' : undefined}>
            {isNewDay && <p className="chat-day muted">{formatPeriodInWords(day, day, locale)}</p>}
            {isHead && (
              <p className="chat-author">
                <PersonAvatar uid={message.user_id} name={name} photoURL={photoOf(message.user_id)} />
                <b className="clip">{message.user_id === uid ? t('chat.you', 'You') : name}</b>
                <time className="muted" dateTime={message.created_at}>
                  {timeOfDay(message.created_at)}
                  {isLate && ` · ${writtenWords(message)}`}
                </time>
              </p>
            )}
            <MessageText text={message.text} names={names} />
          </li>
        )
      })}
    </ol>
  )
}

function MessageText({ text, names }: { text: string | null; names: readonly string[] }) {
  const { t } = useTranslation()
  if (text === null) return <p className="muted">{t('chat.unreadable', 'This message can’t be read.')}</p>
  return (
    <p className="chat-text">
      {splitMentions(text, names).map((part, index) =>
        // biome-ignore lint/suspicious/noArrayIndexKey: the parts of a text never change their order
        part.isMention ? <b key={index}>{part.text}</b> : part.text,
      )}
    </p>
  )
}
