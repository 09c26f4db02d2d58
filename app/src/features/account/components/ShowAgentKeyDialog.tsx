import { useTranslation } from '@/i18n'
import { Button, CopyButton, Dialog } from '@/shared/components'
import './RecoveryCodesDialog.css'

/** The only time that the key is shown. */
export function ShowAgentKeyDialog({ plaintext, onClose }: { plaintext: string; onClose: () => void }) {
  const { t } = useTranslation()
  return (
    <Dialog
      isOpen
      onClose={onClose}
      keepOpenOutside
      width={480}
      title={t('account.agents.showTitle', 'Copy the key now')}
      description={t(
        'account.agents.showText',
        'Enter it in your assistant, with the address {address}. It is not shown again.',
        { address: `${location.origin}/mcp` },
      )}
      actions={
        <>
          <CopyButton text={plaintext} />
          <Button variant="primary" onClick={onClose}>
            {t('account.agents.done', 'Done')}
          </Button>
        </>
      }
    >
      <code className="recovery-codes block wrap-anywhere">{plaintext}</code>
    </Dialog>
  )
}
