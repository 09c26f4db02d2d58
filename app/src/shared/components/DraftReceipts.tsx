import { useMemo } from 'react'
import { isDraftIn } from '@/data/accounting'
import type { Expense } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { ButtonLink, Notice } from '@/shared/components'

interface DraftReceiptsProps {
  expenses: readonly Expense[]
  /** Days ("YYYY-MM-DD"), both included; without them all that there were. */
  range?: { from: string; to: string } | undefined
  /** Whether the sums below count drafts, as those of projects do. Tax reports leave them out. */
  areCounted: boolean
  className?: string
}

/** Says above sums whether receipts that nobody has finished are in them. */
export function DraftReceipts({ expenses, range, areCounted, className }: DraftReceiptsProps) {
  const { t, tPlural } = useTranslation()
  const count = useMemo(() => expenses.filter((one) => isDraftIn(one, range)).length, [expenses, range])
  if (!count) return null
  return (
    <Notice
      {...(className && { className })}
      actions={
        <ButtonLink size="sm" to="/accounting/expenses?part=drafts">
          {t('kassenbuch.unchecked.show', 'Check receipts')}
        </ButtonLink>
      }
    >
      {areCounted
        ? tPlural('expenses.draftsCounted', count, {
            one: '{count} receipt is still a draft. It counts here, but not in tax reports.',
            other: '{count} receipts are still drafts. They count here, but not in tax reports.',
          })
        : tPlural('expenses.draftsMissing', count, {
            one: '{count} receipt is still a draft, and missing here.',
            other: '{count} receipts are still drafts, and missing here.',
          })}
    </Notice>
  )
}
