import { Copy } from 'lucide-react'
import { writeText } from '@/data/native'
import { useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'
import { showToast } from '@/shared/services/showToast'
import './RecoveryCodesDialog.css'

/** The only time that the key is shown. */
export function ShowAgentKeyDialog({ plaintext, onClose }: { plaintext: string; onClose: () => void }) {
  const { t } = useTranslation()
  const copy = () =>
    writeText(plaintext).then(
      () => void showToast({ type: 'success', message: t('account.copied', 'Copied') }),
      () => {}, // It can be selected by hand.
    )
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
          <Button icon={Copy} onClick={() => void copy()}>
            {t('general.copy', 'Copy')}
          </Button>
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
