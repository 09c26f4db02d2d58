import { useTranslation } from '@/i18n'
import { Button, CopyButton, Dialog, DownloadButton } from '@/shared/components'
import './RecoveryCodesDialog.css'

/** The only time that the codes are shown. */
export function RecoveryCodesDialog({ codes, onClose }: { codes: readonly string[]; onClose: () => void }) {
  const { t } = useTranslation()
  const text = codes.join('\n')
  return (
    <Dialog
      isOpen
      onClose={onClose}
      keepOpenOutside
      width={480}
      title={t('account.codes.saveTitle', 'Save your recovery codes')}
      description={t(
        'account.codes.saveText',
        'If you lose your second factor, one of them opens your account. Keep them where you find them without this device: they are not shown again.',
      )}
      actions={
        <>
          <CopyButton text={text} />
          <DownloadButton
            blob={new Blob([`${text}\n`], { type: 'text/plain' })}
            fileName="kelvora-recovery-codes.txt"
          >
            {t('account.codes.save', 'Save as file')}
          </DownloadButton>
          <Button variant="primary" onClick={onClose}>
            {t('account.codes.done', 'I have saved them')}
          </Button>
        </>
      }
    >
      <ol className="recovery-codes">
        {codes.map((code) => (
          <li key={code}>{code}</li>
        ))}
      </ol>
    </Dialog>
  )
}
