import { useEffect } from 'react'
import { useNavigate, useParams } from 'react-router'
import { forgetUntouched } from '@/core/invoices'
import { useRecord } from '@/core/records'
import { invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { MissingRecord } from '@/shared/components/MissingRecord'
import { useFirstDialog } from '@/shared/hooks/ui/useFirstDialog'
import type { DialogName } from '../dialogs/InvoiceDialogs'
import { InvoiceEditor } from './InvoiceEditor'

/** The page of the invoice that the address names. */
export default function AccountingInvoiceDetailRoute() {
  const { t } = useTranslation()
  const { id = '' } = useParams()
  const navigate = useNavigate()
  const invoice = useRecord(invoices, id)
  const firstDialog = useFirstDialog<DialogName>()
  useEffect(
    () => () => {
      // While somebody develops it, React leaves and comes back at once.
      setTimeout(() => !location.pathname.endsWith(id) && void forgetUntouched(id))
    },
    [id],
  )
  if (!invoice || invoice.deleted) {
    return (
      <MissingRecord
        title={t('invoices.editor.missing', 'This invoice is not here')}
        description={t(
          'invoices.editor.missingText',
          'It was deleted, or belongs to another account. One that was written on another device may still be on its way.',
        )}
        action={{
          label: t('invoices.editor.all', 'All invoices'),
          onClick: () => void navigate('/accounting/invoices'),
        }}
      />
    )
  }
  return <InvoiceEditor key={id} invoice={invoice} firstDialog={firstDialog} />
}
