import { CircleCheck, Info, OctagonAlert, TriangleAlert, X } from 'lucide-react'
import { isValidElement, type MouseEvent, type ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { addressOfError, type ErrorCode } from '@/shared/services/errorCodes'
import { eventBus } from '@/shared/services/eventBus'
import type { ToastInput, ToastType } from '@/shared/services/showToast'
import { Button, IconButton } from '../Button'
import './Toast.css'

const looks: Record<ToastType, { icon: typeof Info; color: string }> = {
  success: { icon: CircleCheck, color: 'text-success' },
  error: { icon: OctagonAlert, color: 'text-error' },
  warning: { icon: TriangleAlert, color: 'text-warning' },
  info: { icon: Info, color: 'text-quiet' },
}

/** Callers hand over whatever they caught; a toast never fails over it. */
function toContent(value: unknown): ReactNode {
  if (value === undefined || value === null) return ''
  if (typeof value === 'string' || isValidElement(value)) return value
  try {
    return (value instanceof Error && value.message) || String(value)
  } catch {
    return ''
  }
}

/** Toasts stand outside the pages: a plain link would load the application anew. */
function CodeLink({ code }: { code: ErrorCode }) {
  const to = addressOfError(code)
  const open = (event: MouseEvent) => {
    if (event.ctrlKey || event.metaKey || event.shiftKey) return
    event.preventDefault()
    eventBus.publish('page:open', { to })
  }
  return (
    <a className="toast-code" href={to} onClick={open}>
      {code}
    </a>
  )
}

/** Letters on a button that leave a message beside it enough room on a phone. */
const widestBeside = 12
/** Letters of a message that stand beside a button on a phone in three lines. */
const longestBeside = 45

type ToastProps = Pick<
  ToastInput,
  'title' | 'message' | 'type' | 'persist' | 'onRedo' | 'action' | 'code'
> & {
  onDismiss: () => void
}

export function Toast({
  title,
  message,
  type = 'info',
  persist,
  code,
  onDismiss,
  onRedo,
  action,
}: ToastProps) {
  const { t } = useTranslation()
  const { icon: Icon, color } = looks[type]
  const heading = toContent(title)
  const text = toContent(message)
  const button =
    action ??
    (onRedo && {
      label: t('common.redo', 'Redo'),
      name: t('common.redoAction', 'Redo action'),
      onClick: onRedo,
    })
  // Several lines beside a button, or any text beside a wide one, would be a narrow column on phones: there the button
  // stands below.
  const isLong = typeof text === 'string' && text.length > longestBeside
  const isTall = button && (heading !== '' || isLong || button.label.length > widestBeside)
  // A lasting message would cover fields or buttons of a dialog for good: it waits until that is closed.
  const waits = persist && type === 'info'
  return (
    <div
      role="alert"
      className={`ui-toast toast-${type} transition-[opacity,translate] duration-(--v2-duration-slow) ease-(--v2-ease-out) max-md:text-[15px] starting:translate-y-2 starting:opacity-0 ${isTall ? 'max-md:flex-wrap' : ''} ${waits ? 'in-[body:has(.ui-modal)]:hidden' : ''}`}
    >
      <div
        className={`flex min-w-0 grow items-start gap-2.5 py-1 leading-snug ${isTall ? 'max-md:basis-[calc(100%-60px)]' : ''}`}
      >
        <Icon className={`shrink-0 ${color}`} size={18} strokeWidth={1.75} aria-hidden />
        <div className="min-w-0 wrap-anywhere">
          {heading !== '' && <b className="block">{heading}</b>}
          {text}
          {code && <CodeLink code={code} />}
        </div>
      </div>
      {button && (
        <Button
          size="sm"
          className={isTall ? 'shrink-0 max-md:order-1 max-md:ml-7' : 'shrink-0'}
          aria-label={'name' in button ? button.name : button.label}
          onClick={() => {
            button.onClick()
            onDismiss()
          }}
        >
          {button.label}
        </Button>
      )}
      <IconButton
        icon={X}
        size="sm"
        className="shrink-0"
        label={t('common.dismissNotification', 'Dismiss notification')}
        onClick={onDismiss}
      />
    </div>
  )
}
