/*
 * Shows the receipt of an expense with its buttons or, without one, a drop area for drafts and a
 * plain sentence for the rest. ReceiptView owns the changes: take attaches a file, whether dropped
 * or chosen as a replacement, and remove detaches the present one as a single step that can be
 * undone. Receipt asks useReceipt for the state of the file, and that state decides both what
 * Content draws and which buttons appear. The two changes are linked: a newly attached receipt
 * makes an earlier removal impossible to undo.
 */
import { Download, Replace, Trash2, ZoomIn, ZoomOut } from 'lucide-react'
import { useRef, useState } from 'react'
import { attachReceipt, detachReceipt } from '@/core/expenses'
import { forgetStep, inOneStep, offerUndo } from '@/core/records'
import { isMissingReceipt } from '@/data/billing'
import { receiptPathOf } from '@/data/receipts/receiptPaths'
import type { Expense } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { FileInput, FileUploader, IconButton, Notice, PdfPages } from '@/shared/components'
import { wordRefusal } from '@/shared/components/documents/sayMissingFile'
import { Spinner } from '@/shared/components/Spinner'
import { exportFile } from '@/shared/hooks/documents/exportFile'
import { useSyncStatus } from '@/shared/hooks/sync/useSyncStatus'
import { dismissToast, showToast } from '@/shared/services/showToast'
import { classNames } from '@/shared/utils/classNames'
import { acceptedReceipts, useFailureText } from '../capture/useFailureText'
import { AddPagesButton } from './AddPagesButton'
import { ArrangePagesButton } from './ArrangePagesButton'
import { CutButton } from './CutButton'
import type { ExpenseModel } from './useExpenseModel'
import { type ShownReceipt, useReceipt } from './useReceipt'
import './ReceiptView.css'

/**
 * ensure and history are optional, so a caller that only shows an expense can pass a model without
 * them.
 */
type ShownModel = Pick<ExpenseModel, 'expense' | 'isDraft'> &
  Partial<Pick<ExpenseModel, 'ensure' | 'history'>>

interface ReceiptViewProps {
  model: ShownModel
  /** Why the receipt can't be shown, where that isn't because its device has yet to send it. */
  whyAway?: string | undefined
}

/** The receipt beside the form, or the place where it is dropped. */
export function ReceiptView({ model, whyAway }: ReceiptViewProps) {
  const { t } = useTranslation()
  const failureText = useFailureText()
  const { expense, isDraft, ensure, history } = model
  // Holds what must happen to the last removal once another receipt is attached. It lives here and
  // not in Receipt, which leaves the screen as soon as the address is gone, and it is a ref
  // because changing it needs no render.
  const forgetRemoved = useRef(() => {})
  const take = async (file: File) => {
    ensure?.()
    const failure = await attachReceipt(expense.id, file)
    // Only a success forgets the removal. After a failed attempt the old receipt can still be
    // brought back by undo.
    if (failure) showToast({ type: 'error', message: failureText(file.name, failure), duration: 8000 })
    else forgetRemoved.current()
  }
  const remove = () => {
    const description = t('expenses.receipt.removed', 'Receipt removed')
    // The returned changes identify the step: offerUndo needs them for the toast, and forgetStep
    // needs the same ones later.
    const changes = inOneStep(() => detachReceipt(expense.id), { description, ...(history && { history }) })
    const toast = offerUndo(description, changes)
    // The next receipt takes the place of its file: with the old one back, neither could be shown.
    forgetRemoved.current = () => {
      // Both ways back have to go, the step in the history and the toast that offers it.
      forgetStep(changes)
      dismissToast(toast)
    }
  }
  if (expense.attachmentUrl) return <Receipt {...{ model, whyAway }} onReplace={take} onRemove={remove} />
  return isDraft ? (
    <FileUploader
      accept={acceptedReceipts}
      label={t('expenses.receipt.drop', 'Photo or PDF of the receipt')}
      onFiles={([file]) => file && void take(file)}
    />
  ) : (
    <p className="ui-card receipt-none muted">
      {isMissingReceipt(expense)
        ? t('expenses.receipt.missing', 'No receipt. To add one, go back to the draft.')
        : t('expenses.receipt.none', 'No receipt')}
    </p>
  )
}

interface ReceiptProps extends ReceiptViewProps {
  onReplace: (file: File) => unknown
  onRemove: () => void
}

/**
 * The buttons follow the state. A picture can get more pages, and so can a PDF unless hasFiles is
 * set; arranging needs such a PDF with more than one page. Replacing and removing depend on the
 * draft alone, so they work even while the file can't be shown.
 */
function Receipt({ model, whyAway, onReplace, onRemove }: ReceiptProps) {
  const { t } = useTranslation()
  const { expense, isDraft } = model
  const shown = useReceipt(expense)
  const { refusedFiles, harmfulFiles } = useSyncStatus()
  // An address without a receipt path gives an empty string, so that the lookups below have
  // something to compare. Being among refusedFiles is what shows the notice; harmfulFiles only
  // picks its wording.
  const path = receiptPathOf(expense.attachmentUrl) ?? ''
  // The button for another receipt clicks the FileInput at the end through this ref.
  const picker = useRef<HTMLInputElement>(null)
  const [isLarge, setIsLarge] = useState(false)
  // Only some states carry a file. Without one this is null, and the button for saving is hidden.
  const file = 'file' in shown ? shown.file : null
  const replace = t('expenses.receipt.replace', 'Another receipt')
  const save = async () => {
    // The ending comes from the stored address and the name from the vendor: 'receipts/a.jpg' of
    // 'Taxi Holm' is saved as 'Taxi Holm.jpg'. Without a vendor the translated word for receipt
    // takes its place.
    const ending = expense.attachmentUrl?.split('.').at(-1)
    if (file) await exportFile(file, `${expense.vendor || t('expenses.receipt.name', 'Receipt')}.${ending}`)
  }
  return (
    <section
      className={classNames('receipt-view', isLarge && 'is-large')}
      aria-label={t('expenses.receipt.name', 'Receipt')}
    >
      {refusedFiles.includes(path) && (
        <Notice tone="warning">
          {harmfulFiles.includes(path)
            ? t(
                'expenses.receipt.harmful',
                'The server found malware in this file and doesn’t take it. Don’t open it, and ask the vendor for another copy.',
              )
            : t(
                'expenses.receipt.refused',
                'This file is on this device alone: the server doesn’t take it. Save a copy elsewhere.',
              )}
        </Notice>
      )}
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: a long receipt is scrolled by key, too */}
      <div className="page" tabIndex={0}>
        <Content {...{ shown, expense, whyAway }} />
      </div>
      <div className="ui-card buttons">
        {(shown.state === 'picture' || shown.state === 'pdf') && (
          <IconButton
            icon={isLarge ? ZoomOut : ZoomIn}
            label={
              isLarge ? t('expenses.receipt.fit', 'Whole receipt') : t('expenses.receipt.zoom', 'Larger')
            }
            onClick={() => setIsLarge(!isLarge)}
          />
        )}
        {file && (
          <IconButton
            icon={Download}
            label={t('expenses.receipt.save', 'Save receipt')}
            onClick={() => void save()}
          />
        )}
        {isDraft && (
          <>
            <CutButton expense={expense} />
            {(shown.state === 'picture' || (shown.state === 'pdf' && !shown.hasFiles)) && (
              <AddPagesButton expenseId={expense.id} receipt={shown.file} />
            )}
            {shown.state === 'pdf' && !shown.hasFiles && shown.pdfDocument.numPages > 1 && (
              <ArrangePagesButton
                expenseId={expense.id}
                receipt={shown.file}
                pdfDocument={shown.pdfDocument}
              />
            )}
            <IconButton icon={Replace} label={replace} onClick={() => picker.current?.click()} />
            <IconButton
              icon={Trash2}
              label={t('expenses.receipt.remove', 'Remove receipt')}
              onClick={onRemove}
            />
          </>
        )}
      </div>
      <FileInput
        ref={picker}
        label={replace}
        accept={acceptedReceipts}
        onChoose={(chosen) => void onReplace(chosen)}
      />
    </section>
  )
}

interface ContentProps extends Pick<ReceiptViewProps, 'whyAway'> {
  shown: ShownReceipt
  expense: Expense
}

/**
 * The first three states return early. What is left is a file that can't be drawn, or no file at
 * all, for which the sentence says why.
 */
function Content({ shown, expense, whyAway }: ContentProps) {
  const { t } = useTranslation()
  if (shown.state === 'loading') return <Spinner />
  if (shown.state === 'picture') return <img src={shown.url} alt={t('expenses.receipt.name', 'Receipt')} />
  if (shown.state === 'pdf') return <PdfPages pdfDocument={shown.pdfDocument} />
  // A refusal counts only for the file it was given for: the checksums must be equal, so a verdict
  // on an earlier receipt says nothing of its successor. The first half keeps two missing values
  // from passing as equal. A refusal takes precedence over whyAway.
  const isRefused = !!expense.refusedReceipt && expense.refusedReceipt === expense.attachmentSha256
  return (
    <p className="muted">
      {shown.state === 'file'
        ? t('expenses.receipt.file', 'This file can’t be shown here. Save it to open it.')
        : !isRefused
          ? (whyAway ??
            t(
              'expenses.receipt.away',
              'This receipt lies on another device. It comes once that one has synced.',
            ))
          : wordRefusal(t, expense.isReceiptHarmful ? 'harmful' : 'unfit')}
    </p>
  )
}
