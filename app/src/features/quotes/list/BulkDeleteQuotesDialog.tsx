import { deleteQuoteDrafts } from '@/core/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { ConfirmDialog } from '@/shared/components'

interface BulkDeleteQuotesDialogProps {
  selected: readonly Quote[]
  onClose: () => void
  onDone: () => void
}

/** Drafts go for good; what was sent stays. */
export function BulkDeleteQuotesDialog({ selected, onClose, onDone }: BulkDeleteQuotesDialogProps) {
  const { t, tPlural } = useTranslation()
  const drafts = selected.filter(({ status = 'draft' }) => status === 'draft')
  const skipped = selected.length - drafts.length
  const body = t(
    'quotes.bulkDelete.body',
    'Only drafts can be permanently deleted. Sent quotes are locked under § 14b UStG / REQ-QUO-031 — corrections require a cancellation quote.',
  )
  const excluded =
    skipped > 0 &&
    t(
      'quotes.bulkDelete.excluded',
      '{count} sent/accepted/converted row(s) in the selection will be skipped.',
      { count: skipped },
    )
  return (
    <ConfirmDialog
      isOpen
      isDestructive
      title={tPlural('quotes.bulkDelete.title', drafts.length, {
        one: 'Delete {count} quote?',
        other: 'Delete {count} quotes?',
      })}
      message={[body, excluded].filter(Boolean).join(' ')}
      confirmText={tPlural('quotes.bulkDelete.confirmCta', drafts.length, {
        one: 'Delete {count} quote',
        other: 'Delete {count} quotes',
      })}
      onCancel={onClose}
      onConfirm={async () => {
        await deleteQuoteDrafts(drafts.map(({ id }) => id))
        onDone()
        onClose()
      }}
    />
  )
}
