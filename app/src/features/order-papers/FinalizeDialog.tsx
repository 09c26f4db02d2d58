/*
 * Asks for a ticked agreement before it runs an action that can't be undone, and reports when that
 * action fails. FinalizeNote and FinalizeOrder supply the texts, the action and what stands above
 * the checkbox. Success closes the dialog; a failure leaves it open with a message, so the same
 * action can be tried again.
 */
import { type ReactNode, useState } from 'react'
import { useCurrentUid } from '@/data/auth'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, Dialog, Notice } from '@/shared/components'
import { SignInButton } from '@/shared/components/SignInButton'
import { isRecord } from '@/shared/utils/plain'

interface FinalizeDialogProps {
  title: string
  text: string
  /** What has to be ticked first, because it can't be undone. */
  agreement: string
  /**
   * Has to reject when it fails: a promise that resolves counts as success and closes the dialog.
   */
  run: () => Promise<void>
  /** Nothing is left that the paper could name. */
  isEmpty?: boolean
  /** What can still be corrected. */
  children?: ReactNode
  onClose: () => void
}

/** Asks before a paper gets its number for good. */
export function FinalizeDialog({
  title,
  text,
  agreement,
  run,
  isEmpty = false,
  children,
  onClose,
}: FinalizeDialogProps) {
  const { t } = useTranslation()
  const uid = useCurrentUid()
  const [hasAgreed, setHasAgreed] = useState(false)
  const [isBusy, setIsBusy] = useState(false)
  const [problem, setProblem] = useState('')
  const finalize = async () => {
    // Repeats the conditions of the submit button, so the rule holds however the form is
    // submitted. While a run is pending, isBusy keeps a second one from starting.
    if (!hasAgreed || isEmpty || isBusy) return
    setIsBusy(true)
    try {
      await run()
      onClose()
    } catch (error) {
      // Anything can be thrown, so the shape is checked before the code is read. Only 'OFFLINE'
      // gets the text about account and connection; other errors get the general one.
      setProblem(
        isRecord(error) && error.code === 'OFFLINE'
          ? t(
              'orderPapers.finalize.offline',
              'A number needs an account and a connection. The draft stays as it is.',
            )
          : t(
              'orderPapers.finalize.failed',
              'The server gave no number yet. It follows with the next connection.',
            ),
      )
    }
    // Reached after success and failure alike, which frees the buttons for another try when the
    // dialog is still open.
    setIsBusy(false)
  }
  return (
    <Dialog
      isOpen
      title={title}
      description={text}
      onClose={onClose}
      onSubmit={() => void finalize()}
      actions={
        <>
          <Button onClick={onClose} disabled={isBusy}>
            {t('ui.cancel', 'Cancel')}
          </Button>
          <Button type="submit" variant="primary" busy={isBusy} disabled={!hasAgreed || isEmpty}>
            {t('orderPapers.finalize.action', 'Finalize')}
          </Button>
        </>
      }
    >
      {children}
      <Checkbox checked={hasAgreed} onChange={setHasAgreed}>
        {agreement}
      </Checkbox>
      {problem && (
        <Notice tone="error" actions={!uid && <SignInButton size="sm" />}>
          {problem}
        </Notice>
      )}
    </Dialog>
  )
}
