/*
 * Warns when the fiscal years hold more than one beginning of the books, and offers a button for
 * each day that can be kept. A press hands the chosen year to keepBeginning and offers to undo it.
 * Without doubled beginnings nothing is rendered.
 */
import { keepBeginning } from '@/core/ledger'
import { offerUndo } from '@/core/records'
import { doubledBeginnings } from '@/data/accounting/ledger'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { formatDate } from '@/shared/utils/dates'
import type { Ledger } from './useLedger'

/** Two devices have begun the books apart, on different days: only somebody can say which is right. */
export function DoubledBeginning({ ledger: { fiscalYears, companyId } }: { ledger: Ledger }) {
  const { t } = useTranslation()
  const beginnings = doubledBeginnings(fiscalYears)
  if (!beginnings.length) return null
  // Closed years go first: if at least one beginning is closed, only closed ones can be chosen,
  // while the title still names every day. Of three beginnings with one closed, three days are
  // listed but one button appears.
  const locked = beginnings.filter(({ closedAt }) => closedAt)
  const days = beginnings.map(({ start }) => formatDate(start)).join(', ')
  return (
    <Notice
      tone="warning"
      title={t('ledger.begunTwice.title', 'The books have begun more than once: {days}', { days })}
      actions={(locked.length ? locked : beginnings).map((year) => {
        const day = formatDate(year.start)
        const message = t('ledger.begunTwice.done', 'The books begin on {day}', { day })
        return (
          <Button
            key={year.id}
            size="sm"
            onClick={() => offerUndo(message, keepBeginning(year, companyId, message))}
          >
            {t('ledger.begunTwice.keep', 'Begin on {day}', { day })}
          </Button>
        )
      })}
    >
      {t(
        'ledger.begunTwice.text',
        'Two devices have each said what the company had. Until you choose the right day, the balances here are wrong.',
      )}
    </Notice>
  )
}
