import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { FormDialog, InlineErrorMessage, SignatureUpload, TextField } from '@/shared/components'
import { sharingError } from '@/shared/components/collab/sharingError'
import { isRecord } from '@/shared/utils/plain'

interface SignDialogProps {
  name: string
  /** The server takes the signature where others read the contract too. */
  isReadByOthers: boolean
  onSign: (signature: { image: string; name: string }) => Promise<void>
  onClose: () => void
}

export function SignDialog({ name: initialName, isReadByOthers, onSign, onClose }: SignDialogProps) {
  const { t } = useTranslation()
  const [name, setName] = useState(initialName)
  const [image, setImage] = useState<string | null>(null)
  const [error, setError] = useState('')
  const [isBusy, setIsBusy] = useState(false)
  const sign = async () => {
    if (!image || !name.trim()) return false
    setIsBusy(true)
    try {
      await onSign({ image, name: name.trim() })
      return true
    } catch (problem) {
      setIsBusy(false)
      const { code } = isRecord(problem) ? problem : {}
      setError(
        !isReadByOthers || code === 'changed' || code === 'missing'
          ? t('contracts.sign.changed', 'The contract has just changed. Read it again before you sign.')
          : sharingError(t, problem),
      )
      return false
    }
  }
  return (
    <FormDialog
      form={{
        isChanged: image !== null || name !== initialName,
        submit: sign,
        isSaving: isBusy,
      }}
      action={t('contracts.sign.action', 'Sign')}
      disabledReason={
        image && name.trim() ? undefined : t('contracts.sign.needs', 'Name and signature are needed.')
      }
      title={t('contracts.sign.title', 'Sign the contract')}
      description={t('contracts.sign.text', 'Your signature stands for the text as it is now.')}
      onClose={onClose}
    >
      <div className="grid gap-3">
        <TextField label={t('contracts.name', 'Name')} value={name} onChange={setName} />
        <SignatureUpload
          label={t('contracts.sign.signature', 'Signature')}
          signature={image}
          onChangeSignature={setImage}
          countsStrokes
        />
        <InlineErrorMessage message={error} />
      </div>
    </FormDialog>
  )
}
