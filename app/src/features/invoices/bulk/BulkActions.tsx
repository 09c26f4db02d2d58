import { Banknote, FileDown, Link2, Send, Tag, Trash2 } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { deleteDrafts } from '@/core/invoices'
import { invoiceRowActions } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { Button, ConfirmDialog } from '@/shared/components'
import { SendDialog } from '../dialogs/SendDialog'
import { PaidTogetherDialog } from './PaidTogetherDialog'
import { RelinkDialog } from './RelinkDialog'
import { TagsDialog } from './TagsDialog'

interface BulkActionsProps {
  selected: readonly Invoice[]
  /** What is still to be paid, by invoice. */
  open: ReadonlyMap<string, number>
  /** Invoices that other devices have open, by their ids. */
  locks: ReadonlyMap<string, string>
  onExport: () => void
  onDone: () => void
}

/** What can be done with several invoices at once. */
export function BulkActions({ selected, open: amounts, locks, onExport, onDone }: BulkActionsProps) {
  const { t, tPlural } = useTranslation()
  const [open, setOpen] = useState<'send' | 'paid' | 'tags' | 'relink' | 'delete' | null>(null)
  const allDrafts = selected.filter(({ status = 'draft' }) => status === 'draft')
  const drafts = allDrafts.filter(({ id }) => !locks.has(id))
  const lockedCount = allDrafts.length - drafts.length
  const sendable = selected.filter((invoice) => invoiceRowActions(invoice).has('send'))
  const unpaid = selected.filter(
    (invoice) => invoiceRowActions(invoice).has('markPaid') && (amounts.get(invoice.id) ?? 0) > 0,
  )
  const close = () => setOpen(null)
  const dialogs: Readonly<Record<NonNullable<typeof open>, ReactNode>> = {
    send: <SendEach invoices={sendable} onClose={close} />,
    paid: <PaidTogetherDialog invoices={unpaid} open={amounts} onClose={close} />,
    tags: <TagsDialog selected={selected} onClose={close} />,
    relink: <RelinkDialog selected={selected} onClose={close} />,
    delete: (
      <ConfirmDialog
        isOpen
        isDestructive
        title={tPlural('invoices.bulkDelete.title', drafts.length, {
          one: 'Delete {count} draft invoice?',
          other: 'Delete {count} draft invoices?',
        })}
        message={[
          t(
            'invoices.bulkDelete.body',
            'Only drafts can be deleted under GoBD § 14b UStG. Finalized, sent, paid, and cancelled invoices in your selection are skipped automatically.',
          ),
          lockedCount > 0 &&
            t(
              'invoices.bulkDelete.skipped',
              '{count} row(s) in your selection are locked by another session and were skipped.',
              { count: lockedCount },
            ),
        ]
          .filter(Boolean)
          .join(' ')}
        confirmText={t('invoices.bulkDelete.confirm', 'Delete')}
        onCancel={close}
        onConfirm={() => {
          close()
          void deleteDrafts(drafts.map(({ id }) => id)).then(onDone)
        }}
      />
    ),
  }
  return (
    <>
      {sendable.length > 0 && (
        <Button icon={Send} onClick={() => setOpen('send')}>
          {t('invoices.row.send', 'Send')}
        </Button>
      )}
      {unpaid.length > 0 && (
        <Button icon={Banknote} onClick={() => setOpen('paid')}>
          {t('invoices.paid.title', 'Mark as paid')}
        </Button>
      )}
      <Button icon={FileDown} onClick={onExport}>
        {t('invoices.export.title', 'Export')}
      </Button>
      <Button icon={Tag} onClick={() => setOpen('tags')}>
        {t('invoices.bulk.tags', 'Tags')}
      </Button>
      <Button icon={Link2} onClick={() => setOpen('relink')}>
        {t('invoices.bulk.relink', 'Link to project')}
      </Button>
      {drafts.length > 0 && (
        <Button icon={Trash2} variant="danger" onClick={() => setOpen('delete')}>
          {t('invoices.bulkDelete.confirm', 'Delete')}
        </Button>
      )}
      {open && dialogs[open]}
    </>
  )
}

/** Each customer gets a mail of their own, one after the other. */
function SendEach({ invoices, onClose }: { invoices: readonly Invoice[]; onClose: () => void }) {
  const [queue] = useState(invoices) // The queue keeps invoices that leave the selection once they are sent.
  const [index, setIndex] = useState(0)
  const invoice = queue[index]
  const goOn = () => (index + 1 < queue.length ? setIndex(index + 1) : onClose())
  return invoice && <SendDialog key={invoice.id} invoice={invoice} onClose={goOn} />
}
