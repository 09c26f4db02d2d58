import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, Dialog, Notice } from '@/shared/components'

interface LateInvoiceDialogProps {
  isBusy: boolean
  error: string | null
  onConfirm: () => void
  onClose: () => void
}

/** Somebody has to know how late the invoice is before it is made. */
export function LateInvoiceDialog({ isBusy, error, onConfirm, onClose }: LateInvoiceDialogProps) {
  const { t } = useTranslation()
  const [isKnown, setIsKnown] = useState(false)
  return (
    <Dialog
      isOpen
      title={t('quotes.late.title', 'This invoice is late')}
      onClose={onClose}
      onSubmit={() => isKnown && !isBusy && onConfirm()}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button
            type="submit"
            variant="primary"
            busy={isBusy}
            disabledReason={isKnown ? undefined : t('quotes.late.first', 'Confirm it first')}
          >
            {t('quotes.actions.invoice', 'Create invoice')}
          </Button>
        </>
      }
    >
      <Notice
        tone="warning"
        title={t('quotes.late.law', '§ 14 Abs. 2 UStG: Rechnungsausstellungsfrist abgelaufen')}
      >
        {t(
          'quotes.late.text',
          'The service ended more than six months ago. The law wanted the invoice by then.',
        )}
      </Notice>
      <Checkbox checked={isKnown} onChange={setIsKnown}>
        {t('quotes.late.confirm', 'I know that, and write it now')}
      </Checkbox>
      {error && <Notice tone="error">{error}</Notice>}
    </Dialog>
  )
}
