/*
 * Shows one row of the cash ledger with its facts, receipt and history, and offers the steps that
 * its state still allows. An entry is either native, written by hand in the cash book, or a
 * reflection of an expense or invoice, which is then looked up to link to it and to see whether it
 * has changed since. From that, the lock and a possible reversal, a few flags are derived before
 * rendering, and they decide which notices and buttons appear. Locking and reversing are asked for
 * in a dialog first, while editing is left to the parent through onEdit.
 */
import { Lock, Pencil, Undo2, X } from 'lucide-react'
import { useState } from 'react'
import { attachToEntry, detachFromEntry, lockEntries, readEntryReceipt } from '@/core/cashbook'
import { useLoaded } from '@/core/records'
import { type CashLedgerRow, documentDayOf, hasDrifted } from '@/data/cashbook'
import { type CashBookEntry, isCashEntryLocked } from '@/data/records/cashBookEntries'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { Button, ButtonLink, ConfirmDialog, IconButton, Notice } from '@/shared/components'
import { AttachedFiles } from '@/shared/components/AttachedFiles'
import { Facts } from '@/shared/components/Facts'
import { DetailHead } from '@/shared/components/ListPage'
import { showToast } from '@/shared/services/showToast'
import { formatDate } from '@/shared/utils/dates'
import { dayOrMoment } from '@/shared/utils/dayOrMoment'
import { formatPercent } from '@/shared/utils/quantity'
import { formatSum } from '@/shared/utils/readAmount'
import { cashTypeName, useKassenbuchToastMessages } from './cashWords'
import { CashAmount } from './columns'
import { EntryTrail } from './EntryTrail'
import { ReverseDialog } from './ReverseDialog'

interface EntryPanelProps {
  row: CashLedgerRow
  /**
   * Searched for the counterpart of a reversal, which may be an entry that the list does not show
   * at the moment.
   */
  entries: readonly CashBookEntry[]
  onEdit: () => void
  onOpen: (id: string) => void
  onClose: () => void
}

/** One entry, what it stands for, and what may still be done with it. */
export function EntryPanel({ row, entries, onEdit, onOpen, onClose }: EntryPanelProps) {
  const { t, locale } = useTranslation()
  // Which question is open. One state for both, so the two dialogs cannot be open together.
  const [asked, setAsked] = useState<'lock' | 'reverse' | null>(null)
  const { onSuccess } = useKassenbuchToastMessages(showToast, t)
  const { sourceType, sourceId, vatRate, vatAmount, userNotes, reversalReason } = row
  const allExpenses = useLoaded(expenses)
  const allInvoices = useLoaded(invoices)
  // At most one of the two is set, since an entry has a single sourceType. Both are undefined for
  // a native entry, and also when the document is not among the loaded records.
  const source = {
    expense: sourceType === 'expenseReflection' ? allExpenses.find(({ id }) => id === sourceId) : undefined,
    invoice: sourceType === 'invoiceReflection' ? allInvoices.find(({ id }) => id === sourceId) : undefined,
  }
  const isReflection = sourceType !== 'native'
  const isLocked = isCashEntryLocked(row)
  // The entry that takes this one back, if there is one. It is stored on the reversing side only:
  // the reversal carries the id of what it reverses, so finding it from here needs a search.
  const reversal = entries.find(({ reversalOfId }) => reversalOfId === row.id)
  // The other half of the pair, seen from either side. If entry B reverses entry A, then A finds B
  // through reversal, and B finds A through its own reversalOfId. For an entry outside such a pair
  // it is undefined, and the link is left out.
  const other = reversal ?? entries.find(({ id }) => id === row.reversalOfId)
  // Once reversed, an entry no longer counts as off, so neither the warning nor a second reversal
  // is offered.
  const isOff = !reversal && hasDrifted(row, source)
  const documentDay = documentDayOf(row, source)
  // A reversal cannot be reversed itself, and nothing is reversed twice. A native entry passes
  // otherwise, locked or not. A reflection passes only when it no longer matches its document.
  const canReverse = !row.isReversal && !reversal && (!isReflection || isOff)
  // Where the link in the foot leads. Without a loaded document this is undefined and there is no
  // link, even if the entry has a sourceId.
  const document = source.expense
    ? { to: `/accounting/expenses/${sourceId}`, name: t('kassenbuch.openExpense', 'Open expense') }
    : source.invoice && {
        to: `/accounting/invoices/${sourceId}`,
        name: t('kassenbuch.openInvoice', 'Open invoice'),
      }
  // Pairs of label and value. A value that is false, null or empty drops its whole line when
  // rendered, so conditions can stand right in the list. A VAT rate of 0 still gives text and is
  // shown, because it is compared with null. The day of the document appears only if it differs
  // from the day of the entry. A locked entry without immutableSince shows the day of its last
  // update instead. The labels serve as React keys and must stay distinct.
  const facts: readonly (readonly [string, string | false | null])[] = [
    [t('kassenbuch.field.type', 'Kind'), cashTypeName(t, row.type)],
    [
      t('kassenbuch.field.documentDay', 'Paid on'),
      !row.isReversal && !!documentDay && documentDay !== row.entryDate && formatDate(documentDay),
    ],
    [t('kassenbuch.field.counterparty', 'Name'), row.counterparty],
    [
      t('kassenbuch.field.vat', 'VAT'),
      vatRate !== null && `${formatPercent(vatRate)}, ${formatSum(vatAmount ?? 0, locale)} €`,
    ],
    [t('kassenbuch.balanceAfter', 'In the till afterwards'), `${formatSum(row.runningBalance, locale)} €`],
    [
      t('kassenbuch.locked', 'Locked'),
      isLocked && formatDate(dayOrMoment(row.immutableSince ?? row.updatedAt)),
    ],
    [t('kassenbuch.reverse.reason', 'Why'), reversalReason],
    [t('kassenbuch.field.note', 'Own note'), userNotes],
  ]
  // Edit is the strictest of the buttons: the entry must be native, open, no reversal and not
  // reversed. Lock asks only that the entry is open, so reflections can be locked too. Files can
  // be attached to native entries only, and this does not depend on the lock here. ReverseDialog
  // gets the source only when the entry is off.
  return (
    <>
      <DetailHead onClose={onClose}>
        <div className="grow">
          <p className="secondary">
            {[
              t('kassenbuch.numbered', 'No. {number}', { number: row.belegNr }),
              formatDate(row.entryDate),
            ].join(' · ')}
          </p>
          <h2>{row.description}</h2>
        </div>
        <IconButton icon={X} label={t('ui.close', 'Close')} onClick={onClose} />
      </DetailHead>
      <div className="ui-detail-body">
        <section className="cash-panel">
          <p className="sum">
            <CashAmount row={row} /> <small>€</small>
          </p>
          {isOff && (
            <Notice tone="warning">
              {t(
                'kassenbuch.drifted',
                'What it stands for was changed after this entry was locked. Reverse it, and it is booked as it is now.',
              )}
            </Notice>
          )}
          <Facts>
            {facts.map(
              ([label, value]) =>
                value && (
                  <li key={label}>
                    <span className="secondary">{label}</span>
                    <span>{value}</span>
                  </li>
                ),
            )}
          </Facts>
          {!isReflection && (
            <AttachedFiles
              isSingle
              files={
                row.attachmentBlobKey
                  ? [
                      {
                        id: row.attachmentBlobKey,
                        name: t('kassenbuch.receipt', 'Receipt'),
                        // Reading takes the whole row, while attaching and detaching go by the id
                        // of the entry. The list holds this one file or none, with the blob key as
                        // its id.
                        read: () => readEntryReceipt(row),
                        remove: (description) => detachFromEntry(row.id, description),
                      },
                    ]
                  : []
              }
              add={(file) => attachToEntry(row.id, file)}
            />
          )}
          {other && (
            <Button variant="link" onClick={() => onOpen(other.id)}>
              {reversal
                ? t('kassenbuch.reversedBy', 'Reversed by no. {number}', { number: other.belegNr })
                : t('kassenbuch.reverses', 'Reverses no. {number}', { number: other.belegNr })}
            </Button>
          )}
        </section>
        <EntryTrail entry={row} />
      </div>
      <div className="ui-detail-foot">
        {document && (
          <ButtonLink className="grow" to={document.to}>
            {document.name}
          </ButtonLink>
        )}
        {!isReflection && !isLocked && !row.isReversal && !reversal && (
          <Button icon={Pencil} className="grow" onClick={onEdit}>
            {t('kassenbuch.edit', 'Edit')}
          </Button>
        )}
        {canReverse && (
          <Button icon={Undo2} className="grow" onClick={() => setAsked('reverse')}>
            {t('kassenbuch.reverse.action', 'Reverse')}
          </Button>
        )}
        {!isLocked && (
          <IconButton
            icon={Lock}
            variant="default"
            label={t('kassenbuch.lock.action', 'Lock')}
            onClick={() => setAsked('lock')}
          />
        )}
      </div>
      {asked === 'reverse' && (
        <ReverseDialog entry={row} source={isOff ? source : undefined} onClose={() => setAsked(null)} />
      )}
      <ConfirmDialog
        isOpen={asked === 'lock'}
        isBinding
        title={t('kassenbuch.lock.title', 'Lock entry {number}?', { number: row.belegNr })}
        message={t('kassenbuch.lock.text', 'After that nobody can change it. Only a reversal corrects it.')}
        confirmText={t('kassenbuch.lock.action', 'Lock')}
        onCancel={() => setAsked(null)}
        onConfirm={() => {
          // The question closes before the lock is set, so it is gone whatever lockEntries does.
          setAsked(null)
          // Takes a list of ids, here with this entry alone. The toast comes after it and is
          // skipped if it throws.
          lockEntries([row.id])
          onSuccess('locked')
        }}
      />
    </>
  )
}
