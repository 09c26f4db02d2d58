/*
 * Shows at most one notice for a till, the first that applies: an overdraft, locked entries that
 * no longer match their receipts, late entries, a cash count that differs, then unchecked
 * receipts. Apart from the count, which is looked up here, these come ready in `book`. Each case
 * returns early, so the order of the blocks is the order of priority.
 */
import { bookDifference } from '@/core/cashbook'
import { useRecords } from '@/core/records'
import { openDifference } from '@/data/cashbook'
import { type CashCount, cashCounts } from '@/data/records/cashCounts'
import { useTranslation } from '@/i18n'
import { Button, ButtonLink, Notice } from '@/shared/components'
import { showToast } from '@/shared/services/showToast'
import { formatDate } from '@/shared/utils/dates'
import { formatSum } from '@/shared/utils/readAmount'
import { useKassenbuchToastMessages } from './cashWords'
import { LateNotice } from './LateNotice'
import type { CashBook } from './useCashBook'

interface BookNoticesProps {
  /**
   * Only selects the cash counts, so it has to name the till that `book` belongs to.
   */
  registerId: string
  book: CashBook
  onOpen: (id: string) => void
}

/** The one thing in a cash book that waits for a person. */
export function BookNotices({ registerId, book, onOpen }: BookNoticesProps) {
  const { ledger, overdraw, drifted, late, uncheckedCount } = book
  const { t, tPlural, locale } = useTranslation()
  const { onError, onSuccess } = useKassenbuchToastMessages(showToast, t)
  // The count of this till created last, or null if there is none. Of two with the same
  // `createdAt` the first one stays.
  const count = useRecords(cashCounts)
    .filter((each) => each.registerId === registerId)
    .reduce(
      (last, each) => (!last || each.createdAt > last.createdAt ? each : last),
      null as null | CashCount,
    )
  if (overdraw) {
    return (
      <Notice
        tone="warning"
        actions={
          <Button size="sm" onClick={() => onOpen(overdraw.id)}>
            {t('kassenbuch.overdrawn.show', 'Show entry')}
          </Button>
        }
      >
        {t(
          'kassenbuch.overdrawn.text',
          'On {day} more was taken out than was in: {amount} €. A deposit may be missing, or it was not paid in cash.',
          { day: formatDate(overdraw.entryDate), amount: formatSum(overdraw.runningBalance, locale) },
        )}
      </Notice>
    )
  }
  // Undefined for an empty list. The text counts all drifted entries, but the button opens just
  // this first one.
  const [changed] = drifted
  if (changed) {
    return (
      <Notice
        tone="warning"
        actions={
          <Button size="sm" onClick={() => onOpen(changed.id)}>
            {t('kassenbuch.overdrawn.show', 'Show entry')}
          </Button>
        }
      >
        {tPlural('kassenbuch.changed', drifted.length, {
          one: '{count} locked entry says something else than its receipt, which was changed since.',
          other: '{count} locked entries say something else than their receipts, which were changed since.',
        })}
      </Notice>
    )
  }
  if (late.length) return <LateNotice late={late} />
  // Only the latest count matters, and only while it has no correction entry. No count, a
  // corrected one and a difference of 0 all end up falsy and lead on to the unchecked receipts.
  const difference = count && !count.correctionEntryId && openDifference(count, ledger)
  if (!difference) {
    // The comparison yields false for 0, which React leaves out; the bare number would appear as
    // "0".
    return (
      uncheckedCount > 0 && (
        <Notice
          actions={
            <ButtonLink size="sm" to="/accounting/expenses?part=drafts">
              {t('kassenbuch.unchecked.show', 'Check receipts')}
            </ButtonLink>
          }
        >
          {tPlural('kassenbuch.unchecked.text', uncheckedCount, {
            one: '{count} entry comes from a receipt that nobody has checked yet.',
            other: '{count} entries come from receipts that nobody has checked yet.',
          })}
        </Notice>
      )
    )
  }
  // An error thrown while booking becomes a message, and success is reported only if nothing was
  // thrown.
  const bookIt = () => {
    try {
      bookDifference(count.id)
      onSuccess('corrected')
    } catch (error) {
      onError(error)
    }
  }
  // The sum of the book is worked back from the count: 95 counted with a difference of −5 means
  // the book said 100.
  return (
    <Notice
      tone="warning"
      actions={
        <Button size="sm" onClick={bookIt}>
          {t('kassenbuch.count.bookNow', 'Book difference')}
        </Button>
      }
    >
      {t('kassenbuch.count.differs', 'Counted on {day}: {counted} €, but the book said {computed} €.', {
        day: formatDate(count.countDate),
        counted: formatSum(count.countedTotal, locale),
        computed: formatSum(count.countedTotal - difference, locale),
      })}
    </Notice>
  )
}
