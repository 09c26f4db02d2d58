import { useEffect, useState } from 'react'
import { Link } from 'react-router'
import { lostLineId, voidLostItem } from '@/core/damage-reports'
import { invoiceOn, loadBillingRecords, readBilled } from '@/core/invoices'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { Button, Dialog, Notice } from '@/shared/components'
import { reportWarn } from '@/shared/services/logger'

interface FoundDialogProps {
  projectId: string
  row: { id: string; name: string }
  /** Notes that the gear was found. `isVoid` says that nobody pays for it any more. */
  onFound: (isVoid: boolean) => void
  onClose: () => void
}

/** Something that was billed as lost has turned up. */
export function FoundDialog({ projectId, row, onFound, onClose }: FoundDialogProps) {
  const { t } = useTranslation()
  const [hasFailed, setHasFailed] = useState(false)
  const [invoice, setInvoice] = useState<Invoice>()
  const key = `lostItem:${lostLineId(projectId, row.id)}`
  useEffect(() => {
    void loadBillingRecords().then((records) => setInvoice(invoiceOn(readBilled(records).get(key))))
  }, [key])
  const voidBoth = () =>
    voidLostItem(projectId, row.id).then(
      () => onFound(true),
      (error: unknown) => {
        reportWarn({ message: 'A found item is still billed', error, source: 'FoundDialog' })
        setHasFailed(true)
      },
    )
  return (
    <Dialog
      isOpen
      width={440}
      title={t('checklists.found.title', '{name} has turned up', { name: row.name })}
      description={t(
        'checklists.found.text',
        'It was put on an invoice, with a damage report. Are both void now, or do they stay as they are?',
      )}
      onClose={onClose}
      actions={
        <>
          <Button onClick={() => onFound(false)}>{t('checklists.found.keep', 'Keep records')}</Button>
          <Button variant="primary" onClick={() => void voidBoth()}>
            {t('checklists.found.void', 'Void both')}
          </Button>
        </>
      }
    >
      {invoice && (
        <Notice tone="warning">
          {t('checklists.found.billed', 'An invoice holds it already. Take it off there:')}{' '}
          <Link to={`/accounting/invoices/${invoice.id}`}>
            {invoice.invoiceNumber || t('checklists.found.draft', 'Draft')}
          </Link>
        </Notice>
      )}
      {hasFailed && <Notice tone="error">{t('ui.draft.failed', 'That was not saved. Try again.')}</Notice>}
    </Dialog>
  )
}
