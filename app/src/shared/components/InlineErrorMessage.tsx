import { CircleAlert } from 'lucide-react'
import './InlineErrorMessage.css'

interface InlineErrorMessageProps {
  /** A text, an error, or anything with a `message`. */
  message: unknown
}

function textOf(message: unknown): string {
  if (message === null || message === undefined || message === false || message === '') return ''
  if (typeof message === 'object' && 'message' in message) return String(message.message ?? '')
  return String(message)
}

/** A failure beside what failed; nothing while there is none. */
export function InlineErrorMessage({ message }: InlineErrorMessageProps) {
  const text = textOf(message)
  if (!text) return null
  return (
    <div role="alert" className="ui-inline-error">
      <CircleAlert />
      {text}
    </div>
  )
}
