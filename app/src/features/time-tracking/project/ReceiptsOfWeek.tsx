import type { Expense } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { Checkbox, Notice } from '@/shared/components'
import { formatDate } from '@/shared/utils/dates'
import { currencyUnit, formatSum } from '@/shared/utils/readAmount'

interface ReceiptsOfWeekProps {
  receipts: readonly Expense[]
  chosen: readonly string[]
  onChange: (chosen: string[]) => void
}

/** Asks whether a receipt in the books is the fee of this week: else the project pays for it twice. */
export function ReceiptsOfWeek({ receipts, chosen, onChange }: ReceiptsOfWeekProps) {
  const { t, locale } = useTranslation()
  if (!receipts.length) return null
  return (
    <Notice title={t('timeTracking.review.receipts', 'Is the bill for this week in the books already?')}>
      {t('timeTracking.review.receiptsText', 'Tick it, and the project counts the fee once.')}
      <div className="line flex-wrap">
        {receipts.map(({ id, vendor, occurredAt, amountOriginal, amountEur, currencyOriginal }) => (
          <Checkbox
            key={id}
            checked={chosen.includes(id)}
            onChange={(isChosen) =>
              onChange(isChosen ? [...chosen, id] : chosen.filter((other) => other !== id))
            }
          >
            {[vendor, formatDate(occurredAt)].filter(Boolean).join(', ')}
            {' · '}
            {formatSum(amountOriginal ?? amountEur ?? 0, locale)} {currencyUnit(currencyOriginal)}
          </Checkbox>
        ))}
      </div>
    </Notice>
  )
}
