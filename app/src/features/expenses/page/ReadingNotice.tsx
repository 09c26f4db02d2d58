/*
 * Starts the reading of an unread expense and shows at most one kind of answer, chosen by a chain
 * of early returns. What an e-invoice says of itself comes first: a version that can't be read,
 * then oneself as the seller, then another buyer, then an unchecked signature. Only after these
 * does the state of the reading count, which comes from the readings store under the id of the
 * expense: running, then failed or open to the AI. The hooks stand above the first return, so that
 * they run on every render.
 */
import { RotateCw } from 'lucide-react'
import { useEffect } from 'react'
import { useStore } from 'zustand'
import { useAiIntegration } from '@/core/ai'
import { useIssuer } from '@/core/companies'
import { isUnread } from '@/core/expenses'
import { isForSomebodyElse } from '@/data/e-invoices/isForSomebodyElse'
import { detectEInvoiceDirection } from '@/data/invoices'
import type { Expense } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { Button, ButtonLink, Notice } from '@/shared/components'
import { AiNotice } from '@/shared/components/ai/AiNotice'
import { readings, startReading } from '../capture/readings'

/**
 * A missing status counts as draft. An expense with e-invoice data is left out, so AiNotice is not
 * offered for it.
 */
const isReadable = ({ status = 'draft', attachmentUrl, eInvoice }: Expense) =>
  status === 'draft' && !!attachmentUrl && !eInvoice

/** Reads the receipt of a draft that nobody has looked at, and says how that went. */
export function ReadingNotice({ expense }: { expense: Expense }) {
  const { t } = useTranslation()
  const { id } = expense
  const reading = useStore(readings, (all) => all[id])
  const { readsReceipts } = useAiIntegration()
  const { name, ustIdNr } = useIssuer(expense)
  // An entry in the store, even one of a failed reading, turns this false. So a render after a
  // failure starts nothing by itself; running again takes a press.
  const begins = isUnread(expense) && !reading
  useEffect(() => {
    if (begins) void startReading(id)
  }, [begins, id])
  const { status = 'draft', eInvoice, vendor } = expense
  if (status === 'draft' && eInvoice?.isUnread) {
    return (
      <Notice tone="warning">
        {t(
          'expenses.eInvoice.version',
          'This e-invoice has Facturae {version}, which can’t be read here. Type in what it says.',
          { version: eInvoice.profile ?? '' },
        )}
      </Notice>
    )
  }
  // The vendor of the expense stands for the seller's name, beside the VAT ID from the e-invoice.
  // Without an e-invoice this stays undefined, and the check below is passed over.
  const direction =
    eInvoice &&
    detectEInvoiceDirection({
      seller: { name: vendor, vatId: eInvoice.sellerVatId },
      own: { name, vatId: ustIdNr },
    })
  if (status === 'draft' && direction?.suggested === 'issued-by-us') {
    return (
      <Notice
        tone="warning"
        actions={
          <ButtonLink to="/accounting/invoices">
            {t('expenses.eInvoice.invoices', 'Show invoices')}
          </ButtonLink>
        }
      >
        {t(
          'expenses.eInvoice.own',
          'You are the seller on this e-invoice, so it’s income. Delete this expense, and import the file with your invoices if it’s missing there.',
        )}
      </Notice>
    )
  }
  // Kept as an element because it is shown in two places: below the notice about another buyer, or
  // alone. It is false where there is nothing to say.
  const signature = status === 'draft' && eInvoice?.isSigned && (
    <Notice>
      {t('expenses.eInvoice.signature', 'Its signature was not checked: do you know who sent it?')}
    </Notice>
  )
  if (status === 'draft' && isForSomebodyElse(eInvoice?.buyerVatId, ustIdNr)) {
    return (
      <>
        <Notice tone="warning">
          {t(
            'expenses.eInvoice.otherBuyer',
            'This e-invoice is made out to another buyer, with the VAT ID {vatId}. {name} gets no VAT back with it.',
            { vatId: eInvoice?.buyerVatId ?? '', name },
          )}
        </Notice>
        {signature}
      </>
    )
  }
  if (signature) return signature
  if (reading?.isRunning) {
    return (
      <p className="muted reading" role="status">
        {t('expenses.reading.running', 'Reading the receipt… You can already type.')}
      </p>
    )
  }
  // An error of the kind 'unknown' leaves the AI on offer beside the error notice; with any other
  // kind the error stands alone.
  const error = reading?.error
  // An AI may see what this device could not read, once somebody unlocks it.
  const ai = readsReceipts && isReadable(expense) && (!error || error.kind === 'unknown') && (
    <AiNotice onRetry={() => void startReading(id)} />
  )
  // The AI part may be false here, which becomes null so that the component renders nothing.
  if (!error) return ai || null
  const notice = (
    <Notice
      tone="warning"
      actions={
        error.recoverable && (
          <Button icon={RotateCw} onClick={() => void startReading(id, { isAgain: true })}>
            {t('expenses.reading.again', 'Run again')}
          </Button>
        )
      }
    >
      {t(error.i18nKey, error.message, error.context)}
    </Notice>
  )
  return (
    <>
      {ai}
      {notice}
    </>
  )
}
