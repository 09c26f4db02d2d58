/*
 * A dialog with fields, a cancel button and a submit button, whose state belongs to the caller:
 * `isBusy` comes in from outside, and `onSubmit` and `onClose` report back. Without a network the
 * submit button is disabled and says why, while closing still works.
 */
import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'
import { useOnlineStatus } from '@/shared/hooks/ui/useOnlineStatus'
import './AccountDialog.css'

interface AccountDialogProps {
  title: string
  description?: ReactNode
  action: string
  isDestructive?: boolean
  isBusy: boolean
  children?: ReactNode
  /**
   * The promise is dropped with `void`, so whoever passes this in has to handle a rejection and to
   * close the dialog afterwards.
   */
  onSubmit: () => Promise<unknown>
  onClose: () => void
}

/** A form that the server has to carry out. */
export function AccountDialog({
  title,
  description,
  action,
  isDestructive,
  isBusy,
  children,
  onSubmit,
  onClose,
}: AccountDialogProps) {
  const { t } = useTranslation()
  const isOnline = useOnlineStatus()
  // While busy, the dialog ignores its own close request and the cancel button is disabled. Both
  // are needed, or the form could vanish while its request is still running.
  return (
    <Dialog
      isOpen
      onClose={() => !isBusy && onClose()}
      onSubmit={() => void onSubmit()}
      keepOpenOutside
      width={480}
      title={title}
      description={description}
      actions={
        <>
          <Button onClick={onClose} disabled={isBusy}>
            {t('ui.cancel', 'Cancel')}
          </Button>
          <Button
            type="submit"
            variant={isDestructive ? 'danger' : 'primary'}
            busy={isBusy}
            disabledReason={
              isOnline ? undefined : t('account.offline', 'You are offline: this needs a network')
            }
          >
            {action}
          </Button>
        </>
      }
    >
      <div className="account-fields">{children}</div>
    </Dialog>
  )
}
