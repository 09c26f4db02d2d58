import { bookDifference } from '@/core/cashbook'
import { useRecords } from '@/core/records'
import { type CashLedgerRow, openDifference } from '@/data/cashbook'
import { type CashCount, cashCounts } from '@/data/records/cashCounts'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { showToast } from '@/shared/services/showToast'
import { formatDate } from '@/shared/utils/dates'
import { formatSum } from '@/shared/utils/readAmount'
import { useKassenbuchToastMessages } from './cashWords'

interface BookNoticesProps {
  registerId: string
  ledger: readonly CashLedgerRow[]
  /** After it the till held less than nothing. */
  overdraw: CashLedgerRow | undefined
  onOpen: (id: string) => void
}

/** The one thing in a cash book that waits for a person. */
export function BookNotices({ registerId, ledger, overdraw, onOpen }: BookNoticesProps) {
  const { t, locale } = useTranslation()
  const { onError, onSuccess } = useKassenbuchToastMessages(showToast, t)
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
  const difference = count && !count.correctionEntryId && openDifference(count, ledger)
  if (!difference) return null
  const book = () => {
    try {
      bookDifference(count.id)
      onSuccess('corrected')
    } catch (error) {
      onError(error)
    }
  }
  return (
    <Notice
      tone="warning"
      actions={
        <Button size="sm" onClick={book}>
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
