/*
 * Offers the actions of one invoice as buttons and a menu. invoiceRowActions decides what is
 * allowed. Choosing an action that needs a dialog merely puts its name into `asked`; the matching
 * dialog is then drawn after the menu until it calls `close`. Because `asked` holds one name at a
 * time, two dialogs never stand side by side. Saving the PDF and deleting an imported invoice go
 * past `asked` and run straight from their menu entries.
 */
import { Ellipsis } from 'lucide-react'
import { type ComponentProps, type ReactNode, useState } from 'react'
import { useNavigate } from 'react-router'
import { deleteDraft, deleteImported, duplicateInvoice, readInvoicePdf } from '@/core/invoices'
import { useFromLoaded } from '@/core/records'
import { hasPdf, type InvoiceRowAction, invoiceRowActions, openAmountOf } from '@/data/invoices'
import { type Invoice, invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { Button, ButtonLink, IconButton, Menu } from '@/shared/components'
import { exportFile } from '@/shared/hooks/documents/exportFile'
import { useSessionLock } from '@/shared/hooks/documents/useSessionLock'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { MakeRecurringDialog } from '../bulk/MakeRecurringDialog'
import { RelinkDialog } from '../bulk/RelinkDialog'
import { CancelDialog } from '../dialogs/CancelDialog'
import { CreditDialog } from '../dialogs/CreditDialog'
import { DeleteDraftDialog } from '../dialogs/DeleteDraftDialog'
import { DuplicateInvoiceDialog } from '../dialogs/DuplicateInvoiceDialog'
import { PaidDialog } from '../dialogs/PaidDialog'
import { SendDialog } from '../dialogs/SendDialog'

/**
 * The same path serves the invoice itself and a fresh copy of it, so it must keep matching the
 * detail route.
 */
const addressOf = ({ id }: Invoice) => `/accounting/invoices/${id}`

/** The invoice isn't open here: it is held for as long as the question stands. */
function CancelFromList(props: Omit<ComponentProps<typeof CancelDialog>, 'lock'>) {
  // A component of its own, because hooks can't be called conditionally: the lock hook runs while
  // this dialog is mounted, not for each row in the list.
  return <CancelDialog {...props} lock={useSessionLock('invoice', props.invoice.id)} />
}

/** What can be done with the open invoice: its next step in words, all else in a menu. */
export function RowActions({ invoice }: { invoice: Invoice }) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const [asked, setAsked] = useState<InvoiceRowAction | null>(null)
  const actions = invoiceRowActions(invoice)
  // What is open is worked out with all loaded invoices at hand, not from this one alone. "Mark as
  // paid" needs both: the action must be allowed and more than zero must be open.
  const isOpen = useFromLoaded(invoices, (all) => openAmountOf(invoice, all)) > 0
  const close = () => setAsked(null)
  const download = async () => {
    // Reading and exporting share one catch, so a failure in either is logged and shown as the
    // same message. Nothing is thrown on to the menu.
    try {
      const file = await readInvoicePdf(invoice)
      await exportFile(file, file.name)
    } catch (error) {
      reportError({ message: 'The paper of an invoice could not be saved', error, source: 'RowActions' })
      showToast({
        type: 'error',
        message: t('invoices.send.noPaper', 'The PDF could not be made'),
        code: 'PDF_GENERATION_FAILED',
      })
    }
  }
  // Functions rather than elements, so that just the dialog asked for is built: 'storno' in
  // `asked` calls that one entry. The type leaves entries optional, and an action without one,
  // such as 'download', draws nothing.
  const dialogOf: { [Action in InvoiceRowAction]?: () => ReactNode } = {
    markPaid: () => <PaidDialog invoice={invoice} onClose={close} />,
    send: () => <SendDialog invoice={invoice} onClose={close} />,
    makeRecurring: () => <MakeRecurringDialog invoice={invoice} onClose={close} />,
    relink: () => <RelinkDialog selected={[invoice]} onClose={close} />,
    createCreditNote: () => <CreditDialog invoice={invoice} onClose={close} />,
    storno: () => <CancelFromList invoice={invoice} onClose={close} />,
    duplicate: () => (
      <DuplicateInvoiceDialog
        isOpen
        sourceInvoiceNumber={invoice.invoiceNumber}
        onCancel={close}
        onConfirm={() => {
          // The question is closed first, then the page changes to the copy: the address is made
          // from what duplicateInvoice returns, not from the invoice of this row.
          close()
          void navigate(addressOf(duplicateInvoice(invoice)))
        }}
      />
    ),
    delete: () => (
      <DeleteDraftDialog
        isOpen
        invoiceNumber={invoice.invoiceNumber}
        onCancel={close}
        onConfirm={async () => {
          // Closing comes before the deletion is awaited, so the dialog doesn't stay up while the
          // draft is being removed.
          close()
          await deleteDraft(invoice.id)
        }}
      />
    ),
  }
  // Gives `false` for an action that isn't allowed, which leaves a gap in the items instead of an
  // entry. The action name does double duty: it is looked up in `actions` and later in `dialogOf`,
  // so a new entry made here needs a dialog there.
  const entry = (action: InvoiceRowAction, label: string, more: { danger?: boolean } = {}) =>
    actions.has(action) && { label, onSelect: () => setAsked(action), ...more }
  const markPaid = t('invoices.paid.title', 'Mark as paid')
  return (
    <>
      {actions.has('markPaid') && isOpen && <Button onClick={() => setAsked('markPaid')}>{markPaid}</Button>}
      <ButtonLink to={addressOf(invoice)}>{t('invoices.detail.show', 'Open')}</ButtonLink>
      <Menu
        trigger={<IconButton icon={Ellipsis} variant="default" label={t('ui.list.more', 'More actions')} />}
        items={[
          entry('send', t('invoices.row.send', 'Send')),
          actions.has('download') &&
            hasPdf(invoice) && {
              label: t('invoices.row.download', 'Save PDF'),
              // The promise can be dropped because `download` handles its own errors.
              onSelect: () => void download(),
            },
          entry('duplicate', t('invoices.row.duplicate', 'Duplicate')),
          entry('makeRecurring', t('invoices.recurring.title', 'Make recurring')),
          entry('relink', t('invoices.bulk.relink', 'Link to project')),
          entry('createCreditNote', t('invoices.row.credit', 'Correct')),
          entry('storno', t('invoices.row.cancel', 'Cancel invoice'), { danger: true }),
          entry('delete', t('invoices.bulkDelete.confirm', 'Delete'), { danger: true }),
          actions.has('deleteImported') && {
            label: t('invoices.bulkDelete.confirm', 'Delete'),
            danger: true,
            asksFirst: true,
            // No dialog of this component stands in between: the entry carries `asksFirst` and
            // deletes as soon as it is selected.
            onSelect: () => void deleteImported(invoice.id),
          },
        ]}
      />
      {asked && dialogOf[asked]?.()}
    </>
  )
}
