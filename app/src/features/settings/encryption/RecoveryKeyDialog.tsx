import './RecoveryKeyDialog.css'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button, CopyButton, Dialog, DownloadButton, TextField } from '@/shared/components'

/** The only time that the key is shown. Its last letters prove that the person has it elsewhere by now. */
export function RecoveryKeyDialog({ recoveryKey, onClose }: { recoveryKey: string; onClose: () => void }) {
  const { t } = useTranslation()
  const [typed, setTyped] = useState('')
  const [isWrong, setIsWrong] = useState(false)
  const ending = recoveryKey.split('-').at(-1) ?? ''
  const confirm = () => {
    if (typed.trim().toUpperCase() === ending) onClose()
    else setIsWrong(true)
  }
  return (
    <Dialog
      isOpen
      // Only the letters close it: whoever loses password and key loses these records in the cloud.
      onClose={() => setIsWrong(true)}
      onSubmit={confirm}
      keepOpenOutside
      width={480}
      title={t('encryption.saveKeyTitle', 'Save your recovery key')}
      description={t(
        'encryption.saveKeyText',
        'It opens your records if you forget the password. Keep it where you find it without this device: it is not shown again, and nobody else has it.',
      )}
      actions={
        <>
          <CopyButton text={recoveryKey} />
          <DownloadButton
            blob={new Blob([`${recoveryKey}\n`], { type: 'text/plain' })}
            fileName="kelvora-recovery-key.txt"
          >
            {t('encryption.saveKeyFile', 'Save as file')}
          </DownloadButton>
          <Button type="submit" variant="primary">
            {t('encryption.confirmKey', 'Confirm')}
          </Button>
        </>
      }
    >
      <div className="recovery-key-fields">
        <output className="recovery-key">{recoveryKey}</output>
        <TextField
          label={t('encryption.ending', 'The last 5 characters, from where you saved it')}
          autoComplete="off"
          autoCapitalize="characters"
          spellCheck={false}
          maxLength={5}
          value={typed}
          onChange={(text) => {
            setTyped(text)
            setIsWrong(false)
          }}
          error={isWrong ? t('encryption.endingWrong', 'Enter the last 5 characters of the key.') : undefined}
        />
      </div>
    </Dialog>
  )
}
