import type { Expense } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { Checkbox, Notice } from '@/shared/components'
import { formatDate } from '@/shared/utils/dates'
import { currencyUnit, formatSum } from '@/shared/utils/readAmount'

/** Who has written a receipt, when, and over how much. */
function useReceiptName() {
  const { locale } = useTranslation()
  return ({ vendor, occurredAt, amountOriginal, amountEur, currencyOriginal }: Expense) =>
    `${[vendor, formatDate(occurredAt)].filter(Boolean).join(', ')} · ${formatSum(amountOriginal ?? amountEur ?? 0, locale)} ${currencyUnit(currencyOriginal)}`
}

/** Names the bill that the project counts in place of a week: a correction makes the week dearer, and not the bill. */
export function CoveredNotice({ receipts }: { receipts: readonly Expense[] }) {
  const { t } = useTranslation()
  const nameOf = useReceiptName()
  if (!receipts.length) return null
  return (
    <Notice title={t('timeTracking.review.covered', 'A bill counts in place of this week')}>
      {receipts.map((receipt) => (
        <p key={receipt.id}>{nameOf(receipt)}</p>
      ))}
      {t('timeTracking.review.coveredText', 'If the week pays more by now, that needs a bill of its own.')}
    </Notice>
  )
}

interface ReceiptsOfWeekProps {
  receipts: readonly Expense[]
  chosen: readonly string[]
  onChange: (chosen: string[]) => void
}

/** Asks whether a receipt in the books is the fee of this week: else the project pays for it twice. */
export function ReceiptsOfWeek({ receipts, chosen, onChange }: ReceiptsOfWeekProps) {
  const { t } = useTranslation()
  const nameOf = useReceiptName()
  if (!receipts.length) return null
  return (
    <Notice title={t('timeTracking.review.receipts', 'Is the bill for this week in the books already?')}>
      {t('timeTracking.review.receiptsText', 'Tick it, and the project counts the fee once.')}
      <div className="line flex-wrap">
        {receipts.map((receipt) => (
          <Checkbox
            key={receipt.id}
            checked={chosen.includes(receipt.id)}
            onChange={(isChosen) =>
              onChange(isChosen ? [...chosen, receipt.id] : chosen.filter((other) => other !== receipt.id))
            }
          >
            {nameOf(receipt)}
          </Checkbox>
        ))}
      </div>
    </Notice>
  )
}
