/*
 * Tells people on the expense pages what is going on with receipts that came together: a line that
 * leads to those waiting, and a progress line with a way to cancel. The progress is read from the
 * receiptRun store, which runReceipts fills, so it goes on whichever page is mounted.
 */
import { useStore } from 'zustand'
import { useTranslation } from '@/i18n'
import { Button, ButtonLink, ProgressBar } from '@/shared/components'
import { receiptRun } from './receiptRun'

/** Receipts that came together and that nobody has gone through. */
export function WaitingReceipts({ count }: { count: number }) {
  const { t, tPlural } = useTranslation()
  return (
    <div className="line p-3">
      <span className="grow">
        {tPlural('expenses.import.waiting', count, {
          one: '{count} imported receipt waits for you',
          other: '{count} imported receipts wait for you',
        })}
      </span>
      <ButtonLink to="/accounting/expenses/upload">{t('expenses.capture.check', 'Check them')}</ButtonLink>
    </div>
  )
}

/** How far the files have come that are being taken in; nothing where there are none. */
export function RunningReceipts() {
  const { t } = useTranslation()
  const { run } = useStore(receiptRun)
  // A single file gets no line. While reading, total counts drafts alone: of three files with one
  // draft among them, the line goes once reading starts. Later it also keeps the division from
  // meeting a zero.
  if (!run || run.total < 2) return null
  const counts = { done: String(run.done), total: String(run.total) }
  const label =
    run.phase === 'keeping'
      ? t('expenses.capture.keeping', '{done} of {total} receipts kept', counts)
      : t('expenses.capture.reading', '{done} of {total} receipts read', counts)
  return (
    <div className="line p-3" role="status">
      <span className="grid grow gap-1">
        {label}
        <ProgressBar value={run.done / run.total} label={label} />
      </span>
      <Button onClick={run.cancel}>{t('ui.cancel', 'Cancel')}</Button>
    </div>
  )
}
