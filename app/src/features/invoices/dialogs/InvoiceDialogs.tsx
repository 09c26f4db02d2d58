/*
 * Shows the one dialog that its caller has named over an invoice, or nothing. The name lives with
 * the caller: closing means to open null, and dialogs get the invoice or its whole model,
 * depending on whether they edit it. Small ones such as the preview and the terms are put together
 * here, and the questions about duplicating and deleting get their actions here too, including the
 * way to the next page.
 */
import { useNavigate } from 'react-router'
import { deleteDraft, duplicateInvoice } from '@/core/invoices'
import { getRecord } from '@/core/records'
import { invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'
import { PagePaperButton } from '@/shared/components/PageActions'
import { CustomerDialog } from '@/shared/components/sales'
import { chooseCustomer } from '../editor/chooseCustomer'
import { InvoicePaper } from '../editor/InvoicePaper'
import { TermsFields } from '../editor/TermsFields'
import type { InvoiceModel } from '../editor/useInvoiceModel'
import { ExpensePicker } from '../sources/ExpensePicker'
import { SourcePullPanel } from '../sources/SourcePullPanel'
import { CancelDialog } from './CancelDialog'
import { CreditDialog } from './CreditDialog'
import { DeleteDraftDialog } from './DeleteDraftDialog'
import { DownPaymentDialog } from './DownPaymentDialog'
import { DuplicateInvoiceDialog } from './DuplicateInvoiceDialog'
import { FinalizeDialog } from './FinalizeDialog'
import { PaidDialog } from './PaidDialog'
import { SendDialog } from './SendDialog'
import { SettleDialog } from './SettleDialog'
import type { MissingWords } from './useMissingWords'

/**
 * A single name and no set of flags, so two of these dialogs cannot be open at once.
 */
export type DialogName =
  | 'customer'
  | 'terms'
  | 'preview'
  | 'source'
  | 'expense'
  | 'finalize'
  | 'send'
  | 'paid'
  | 'credit'
  | 'settle'
  | 'cancel'
  | 'downPayment'
  | 'duplicate'
  | 'delete'

interface InvoiceDialogsProps {
  name: DialogName | null
  /** The field that somebody came for. */
  field?: string | undefined
  model: InvoiceModel
  onOpen: (name: DialogName | null) => void
  onFill: (missing: MissingWords) => void
  /** What an invoice without lines asks for after its customer. */
  onFirstLine: (() => void) | false
}

/** The one dialog that is open over an invoice. */
export function InvoiceDialogs({ name, field, model, onOpen, onFill, onFirstLine }: InvoiceDialogsProps) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { invoice, lock } = model
  const onClose = () => onOpen(null)
  // What the simpler dialogs share. Those that change the draft while they are open get the model
  // instead.
  const common = { invoice, onClose }
  // There is no default, since all names have a case. A new name needs one too, or nothing would
  // appear when it is opened.
  switch (name) {
    case null:
      return null
    case 'customer':
      return (
        <CustomerDialog
          customer={invoice.customerSnapshot}
          field={field}
          onChange={model.setCustomer}
          onChoose={(contactId) => chooseCustomer(model, contactId)}
          onNext={onFirstLine}
          onClose={onClose}
        />
      )
    case 'source':
      return <SourcePullPanel model={model} onClose={onClose} />
    case 'expense':
      return <ExpensePicker model={model} onClose={onClose} />
    case 'finalize':
      return <FinalizeDialog model={model} onFill={onFill} onClose={onClose} />
    case 'send':
      return <SendDialog {...common} />
    case 'paid':
      return <PaidDialog {...common} />
    case 'credit': {
      // Opened over a credit note, the dialog needs the invoice that is credited, with the note
      // passed beside it. If that invoice cannot be found, or this is an ordinary invoice, it is
      // itself the one to credit.
      const credited = invoice.isCreditNote && getRecord(invoices, invoice.creditsInvoiceId ?? '')
      return credited ? (
        <CreditDialog invoice={credited} creditNote={invoice} onClose={onClose} />
      ) : (
        <CreditDialog {...common} />
      )
    }
    case 'settle':
      return <SettleDialog {...common} />
    case 'downPayment':
      return <DownPaymentDialog {...common} />
    case 'cancel':
      // Cancelling is the one case that also gets the lock from the model.
      return <CancelDialog {...common} lock={lock} />
    case 'preview':
      return (
        <Dialog
          isOpen
          title={t('invoices.editor.preview', 'Preview')}
          width={720}
          onClose={onClose}
          actions={<PagePaperButton />}
        >
          <InvoicePaper invoice={invoice} />
        </Dialog>
      )
    case 'terms':
      // Changes go to the model as they are made, so Enter and the Done button have nothing left
      // to save and simply close.
      return (
        <Dialog
          isOpen
          savesAtOnce
          title={t('invoices.terms.title', 'Dates and terms')}
          onClose={onClose}
          onSubmit={onClose}
          actions={
            <Button type="submit" variant="primary">
              {t('common.done', 'Done')}
            </Button>
          }
        >
          <TermsFields model={model} />
        </Dialog>
      )
    case 'duplicate':
      return (
        <DuplicateInvoiceDialog
          isOpen
          sourceInvoiceNumber={invoice.invoiceNumber}
          onCancel={onClose}
          onConfirm={() => {
            // The question is closed first, so that it does not stay open over the new draft.
            onClose()
            // The copy is made while the address is put together, and its id leads straight to it.
            void navigate(`/accounting/invoices/${duplicateInvoice(invoice).id}`)
          }}
        />
      )
    case 'delete':
      return (
        <DeleteDraftDialog
          isOpen
          invoiceNumber={invoice.invoiceNumber}
          onCancel={onClose}
          onConfirm={async () => {
            // The page is left only after the deletion has gone through. If it fails, the
            // navigation is not reached and the draft stays in view.
            await deleteDraft(invoice.id)
            // Replaces the entry in the browser's history, so that going back does not lead to the
            // page of a draft that is gone.
            void navigate('/accounting/invoices', { replace: true })
          }}
        />
      )
  }
}
