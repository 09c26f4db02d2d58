import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { Button } from './Button'
import { Dialog } from './Dialog'
import './ServerDialog.css'

interface ServerDialogProps {
  title: string
  description?: ReactNode
  action: string
  isDestructive?: boolean
  isBusy: boolean
  /** At the left of the buttons. */
  summary?: ReactNode
  children?: ReactNode
  onSubmit: () => Promise<unknown>
  onClose: () => void
}

/** A form that the server has to carry out. */
export function ServerDialog({
  title,
  description,
  action,
  isDestructive,
  isBusy,
  summary,
  children,
  onSubmit,
  onClose,
}: ServerDialogProps) {
  const { t } = useTranslation()
  const offline = useOfflineReason()
  return (
    <Dialog
      isOpen
      onClose={() => !isBusy && onClose()}
      onSubmit={() => void onSubmit()}
      keepOpenOutside
      width={480}
      title={title}
      description={description}
      summary={summary}
      actions={
        <>
          <Button onClick={onClose} disabled={isBusy}>
            {t('ui.cancel', 'Cancel')}
          </Button>
          <Button
            type="submit"
            variant={isDestructive ? 'danger' : 'primary'}
            busy={isBusy}
            disabledReason={offline}
          >
            {action}
          </Button>
        </>
      }
    >
      <div className="server-fields">{children}</div>
    </Dialog>
  )
}
