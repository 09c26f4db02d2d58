import { useStore } from 'zustand'
import { useTranslation } from '@/i18n'
import { receiptRun } from './receiptRun'

/** On other pages of the books: how far the receipts have come that are being taken in. */
export default function RunningCount() {
  const { t } = useTranslation()
  const { run } = useStore(receiptRun)
  if (!run || run.total < 2) return null
  const counts = { done: String(run.done), total: String(run.total) }
  return (
    <small
      role="img"
      className="muted"
      aria-label={t('expenses.capture.reading', '{done} of {total} receipts read', counts)}
    >
      {run.done}/{run.total}
    </small>
  )
}
