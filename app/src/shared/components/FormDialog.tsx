import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { InDraft } from '@/shared/contexts/inDraft'
import type { Draft } from '@/shared/hooks/forms/useDraft'
import { registerOpenForm } from '@/shared/utils/openForms'
import { Button } from './Button'
import { Dialog, type DialogProps } from './Dialog'
import { DiscardDialog } from './DiscardDialog'
import { Notice } from './Notice'

interface FormDialogProps
  extends Omit<DialogProps, 'isOpen' | 'onSubmit' | 'actions' | 'keepOpenOutside' | 'returnsFocus'> {
  /** Of `useDraft`. */
  form: Pick<
    Draft<unknown>,
    'isChanged' | 'submit' | 'reset' | 'isSaving' | 'hasFailed' | 'isRestored' | 'savesItself'
  >
  /** What the button does, such as "Add scene"; otherwise "Save". */
  action?: string
  /** Why it can't be saved now, as without a connection. */
  disabledReason?: string
  /** After it was saved or given up. */
  onClose: () => void
  children: ReactNode
}

/** A form: whichever way somebody leaves it, it asks before typed text is lost. Draw it only while it is open. */
export function FormDialog({ form, action, disabledReason, onClose, children, ...dialog }: FormDialogProps) {
  const { t } = useTranslation()
  const [leaving, setLeaving] = useState<{ then: () => void } | null>(null)
  const content = useRef<HTMLDivElement>(null)
  /** Saving may lead to another page by itself. */
  const isDone = useRef(false)

  const hasChanges = useEffectEvent(() => !isDone.current && form.isChanged && !form.savesItself)
  const close = (then?: () => void) => {
    isDone.current = true
    onClose()
    then?.()
  }
  const save = async (then?: () => void) => {
    if (form.isSaving || disabledReason) return
    isDone.current = true
    const answer = form.submit()
    // Where there is nothing to wait for, the dialog goes with the same press.
    if (typeof answer === 'boolean' ? answer : await answer) return close(then)
    isDone.current = false
    if (then) setLeaving({ then })
    else requestAnimationFrame(() => content.current?.querySelector<HTMLElement>('[aria-invalid]')?.focus())
  }
  const leave = (then = () => {}) => {
    if (form.isSaving) return
    if (!form.isChanged) close(then)
    else if (form.savesItself) void save(then)
    else setLeaving({ then })
  }
  const leaveNow = useEffectEvent(leave)
  useEffect(() => registerOpenForm({ hasChanges: () => hasChanges(), leave: (then) => leaveNow(then) }), [])

  return (
    <Dialog
      {...dialog}
      isOpen
      onClose={() => leave()}
      onSubmit={() => void save()}
      actions={
        form.savesItself ? (
          <Button type="submit" variant="primary">
            {action ?? t('common.done', 'Done')}
          </Button>
        ) : (
          <>
            <Button onClick={() => leave()} disabled={form.isSaving}>
              {t('ui.cancel', 'Cancel')}
            </Button>
            <Button type="submit" variant="primary" busy={form.isSaving} disabledReason={disabledReason}>
              {action ?? t('ui.save', 'Save')}
            </Button>
          </>
        )
      }
    >
      <InDraft value={!form.savesItself}>
        <div ref={content} className="contents">
          {form.isRestored && (
            <Notice
              actions={
                <Button size="sm" onClick={form.reset}>
                  {t('ui.draft.startOver', 'Start over')}
                </Button>
              }
            >
              {t('ui.draft.restored', 'What you had typed here is back.')}
            </Notice>
          )}
          {children}
          {form.hasFailed && (
            <Notice tone="error">{t('ui.draft.failed', 'That was not saved. Try again.')}</Notice>
          )}
        </div>
      </InDraft>
      <DiscardDialog
        isOpen={leaving !== null}
        onGoOn={() => setLeaving(null)}
        onDiscard={() => {
          form.reset()
          close(leaving?.then)
        }}
      />
    </Dialog>
  )
}
