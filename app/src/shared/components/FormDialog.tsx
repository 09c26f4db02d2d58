import { type ReactNode, use, useCallback, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { FormHold } from '@/shared/contexts/formHold'
import { ReadOnly } from '@/shared/contexts/readOnly'
import type { Draft } from '@/shared/hooks/forms/useDraft'
import { Button } from './Button'
import { Dialog, type DialogProps } from './Dialog'
import { Notice } from './Notice'
import { RestoredNotice } from './RestoredNotice'
import { useAskBeforeLeaving } from './useAskBeforeLeaving'

type FormState = Pick<Draft<unknown>, 'isChanged' | 'submit'> &
  Partial<Pick<Draft<unknown>, 'reset' | 'isSaving' | 'hasFailed' | 'isRestored' | 'savesItself'>>

interface FormDialogProps
  extends Omit<DialogProps, 'isOpen' | 'isDraft' | 'isPage' | 'onSubmit' | 'actions' | 'keepOpenOutside'> {
  /** The form from `useDraft`. One that keeps its values elsewhere says whether it was changed, and how to save it. */
  form: FormState
  /** What the button does, such as "Add scene"; otherwise "Save". Null where the form needs none. */
  action?: string | null | undefined
  /** Why the form can't be saved now, as without a connection. */
  disabledReason?: string | undefined
  /** Somebody else has deleted the record: saving brings it back. */
  isGone?: boolean
  /** Called after the form was saved or given up. */
  onClose: () => void
  /** Leads back to the page that asked for the form, where it is given up. The form has to stand until then. */
  leavePage?: (() => void) | undefined
  children: ReactNode
}

/** A form: whichever way somebody leaves it, it asks before typed text is lost. Draw it only while it is open. */
export function FormDialog({
  form: { isChanged, submit, reset, isSaving = false, hasFailed, isRestored, savesItself = false },
  action,
  disabledReason,
  isGone = false,
  onClose,
  leavePage,
  children,
  ...dialog
}: FormDialogProps) {
  const { t } = useTranslation()
  const isReadOnly = use(ReadOnly)
  const [couldSave] = useState(!isReadOnly)
  const content = useRef<HTMLDivElement>(null)
  const [holds, setHolds] = useState(0)
  const hold = useCallback(() => {
    setHolds((count) => count + 1)
    return () => setHolds((count) => count - 1)
  }, [])

  /** Not every form says that it is being saved: a second Enter would add or bill the same once more. */
  const isRunning = useRef(false)

  const save = async (then = () => {}) => {
    if (isRunning.current || isSaving || holds || isReadOnly || disabledReason || action === null) return
    isRunning.current = true
    release()
    try {
      const answer = submit()
      // Where there is nothing to wait for, the dialog goes with the same press.
      if (typeof answer === 'boolean' ? answer : await answer) {
        onClose()
        return then()
      }
    } finally {
      isRunning.current = false
    }
    release(false)
    requestAnimationFrame(() => content.current?.querySelector<HTMLElement>('[aria-invalid]')?.focus())
  }
  const { leave, release, question } = useAskBeforeLeaving({
    isChanged: isChanged && !isReadOnly,
    isBusy: isSaving,
    saveAnd: savesItself ? (then) => void save(then) : undefined,
    ...(leavePage && { leavePage }),
    onClose: () => {
      reset?.()
      onClose()
    },
  })
  return (
    <Dialog
      {...dialog}
      isOpen
      isDraft={!savesItself}
      savesAtOnce={savesItself}
      isPage={leavePage !== undefined}
      onClose={() => leave()}
      onSubmit={() => void save()}
      actions={
        isReadOnly ? (
          <Button onClick={() => leave()}>{t('ui.close', 'Close')}</Button>
        ) : savesItself ? (
          <Button type="submit" variant="primary" busy={holds > 0}>
            {action ?? t('common.done', 'Done')}
          </Button>
        ) : (
          <>
            <Button onClick={() => leave()} disabled={isSaving}>
              {t('ui.cancel', 'Cancel')}
            </Button>
            {action !== null && (
              <Button
                type="submit"
                variant="primary"
                busy={isSaving || holds > 0}
                disabledReason={disabledReason}
                data-tour="dialog-action"
              >
                {action ?? t('ui.save', 'Save')}
              </Button>
            )}
          </>
        )
      }
    >
      <div ref={content} className="contents">
        <RestoredNotice form={{ isRestored, reset }} />
        {isGone && (
          <Notice tone="warning">
            {t(
              'ui.draft.gone',
              'This was deleted meanwhile. If you save it, it comes back with what you typed.',
            )}
          </Notice>
        )}
        {couldSave && isReadOnly && isChanged && !savesItself && (
          <Notice tone="warning">
            {t(
              'ui.draft.readOnly',
              'You can only read this now, so what you typed can’t be saved. Copy it if you need it.',
            )}
          </Notice>
        )}
        <FormHold value={hold}>{children}</FormHold>
        {hasFailed && <Notice tone="error">{t('ui.draft.failed', 'That was not saved. Try again.')}</Notice>}
      </div>
      {question}
    </Dialog>
  )
}
