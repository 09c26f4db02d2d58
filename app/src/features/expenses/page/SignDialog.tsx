/*
 * Lets somebody draw or upload a signature and passes it on only when the dialog is submitted.
 * Until then the drawing is state of this dialog, so cancelling leaves the caller's signature as
 * it was.
 */
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button, Dialog, SignatureUpload } from '@/shared/components'

interface SignDialogProps {
  signature: string | undefined
  onSign: (signature: string) => void
  onClose: () => void
}

export function SignDialog({ signature, onSign, onClose }: SignDialogProps) {
  const { t } = useTranslation()
  // The given signature is only the starting value: a later change of the prop does not reach an
  // open dialog.
  const [drawn, setDrawn] = useState(signature ?? null)
  return (
    <Dialog
      isOpen
      title={t('expenses.sign.title', 'Sign the Bewirtungsbeleg')}
      description={t(
        'expenses.sign.text',
        'Draw your signature below or upload an image. The signature is stored alongside the expense as an audit-ready artifact.',
      )}
      onClose={onClose}
      onSubmit={() => {
        // The button is disabled without a signature; this check holds for any other way of
        // submitting, too, and narrows the type to a string for onSign.
        if (!drawn) return
        onSign(drawn)
        onClose()
      }}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button type="submit" variant="primary" disabled={!drawn}>
            {t('expenses.sign.apply', 'Apply signature')}
          </Button>
        </>
      }
    >
      <SignatureUpload
        countsStrokes
        label={t('expenses.hospitality.signature', 'Bewirtungsbeleg signature')}
        signature={drawn}
        onChangeSignature={setDrawn}
      />
    </Dialog>
  )
}
