import { useOwnLines } from '@/core/banking/useOwnLines'
import { useIfLoaded } from '@/core/records'
import { summarizeLines } from '@/data/banking'
import { type BankTransaction, bankTransactions } from '@/data/records/bankTransactions'
import { useTranslation } from '@/i18n'
import { AttentionCount } from '@/shared/components/AttentionCount'
import { useCalmValue } from '@/shared/hooks/ui/useCalmValue'

const none: readonly BankTransaction[] = []

/** In the list of accounting: payments without a document. Nobody loads a whole ledger for a number. */
export default function OpenLines() {
  const { tPlural } = useTranslation()
  const lines = useOwnLines(useCalmValue(useIfLoaded(bankTransactions)) ?? none)
  const { counts } = summarizeLines(lines)
  const open = counts.unmatched + counts.suggested
  return (
    <AttentionCount
      count={open}
      label={tPlural('banking.open', open, {
        one: '{count} payment has no document',
        other: '{count} payments have no document',
      })}
    />
  )
}
