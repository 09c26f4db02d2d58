/*
 * Draws an open dialog around a form and hands its submission to the caller's promise. Closing and
 * the Cancel button both go through the leave guard, which knows of unsaved input and a running
 * request and supplies the question drawn below the fields. The caller owns the busy state and
 * takes the dialog away.
 */
import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { Button } from './Button'
import { Dialog } from './Dialog'
import { useAskBeforeLeaving } from './useAskBeforeLeaving'
import './ServerDialog.css'

interface ServerDialogProps {
  title: string
  description?: ReactNode
  action: string
  isDestructive?: boolean
  /**
   * Set by the caller while the request runs; it blocks Cancel and marks the submit button busy.
   */
  isBusy: boolean
  /** Somebody typed something that would be lost. */
  isChanged?: boolean
  width?: number
  /** A fact at the left of the buttons. */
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
  isChanged = false,
  width = 480,
  summary,
  children,
  onSubmit,
  onClose,
}: ServerDialogProps) {
  const { t } = useTranslation()
  const offline = useOfflineReason()
  const { leave, release, question } = useAskBeforeLeaving({
    isChanged,
    isBusy,
    onClose,
  })
  return (
    <Dialog
      isOpen
      isDraft
      onClose={() => leave()}
      onSubmit={() => {
        release()
        // The guard stays released until the promise settles, and release(false) then runs after
        // success and failure alike. A rejection passes through finally, so onSubmit has to deal
        // with its own errors.
        void onSubmit().finally(() => release(false))
      }}
      keepOpenOutside
      width={width}
      title={title}
      description={description}
      summary={summary}
      actions={
        <>
          <Button onClick={() => leave()} disabled={isBusy}>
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
      {question}
    </Dialog>
  )
}
