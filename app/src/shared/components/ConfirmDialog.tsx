import { type ReactNode, useRef } from 'react'
import { useTranslation } from '@/i18n'
import { Button } from './Button'
import { Dialog } from './Dialog'

interface ConfirmDialogProps {
  isOpen: boolean
  title: ReactNode
  message?: ReactNode
  /** Names the action, such as "Delete project". */
  confirmText?: string
  cancelText?: string
  isDestructive?: boolean
  /** Sends, books or agrees to something for good: Enter at once must not have done that. */
  isBinding?: boolean
  /** The action runs; the dialog waits. */
  busy?: boolean
  onConfirm: () => void
  onCancel: () => void
  children?: ReactNode
}

/** Asks before what can't be taken back; for all else offer a way back with `offerUndo`. */
export function ConfirmDialog({
  isOpen,
  title,
  message,
  confirmText,
  cancelText,
  isDestructive = false,
  isBinding = false,
  busy = false,
  onConfirm,
  onCancel,
  children,
}: ConfirmDialogProps) {
  const { t } = useTranslation()
  const safeChoice = useRef<HTMLButtonElement>(null)
  const action = useRef<HTMLButtonElement>(null)
  return (
    <Dialog
      isOpen={isOpen}
      onClose={() => !busy && onCancel()}
      title={title}
      description={message}
      width={440}
      role="alertdialog"
      initialFocus={isDestructive || isBinding ? safeChoice : action}
      actions={
        <>
          <Button ref={safeChoice} onClick={onCancel} disabled={busy}>
            {cancelText ?? t('ui.cancel', 'Cancel')}
          </Button>
          <Button ref={action} variant={isDestructive ? 'danger' : 'primary'} busy={busy} onClick={onConfirm}>
            {confirmText ?? t('ui.confirm', 'Confirm')}
          </Button>
        </>
      }
    >
      {children}
    </Dialog>
  )
}
