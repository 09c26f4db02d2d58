import { sumEstimated } from '@/data/insurance'
import { estimatedText } from '@/data/insurance/statusLabel'
import { useTranslation } from '@/i18n'
import { formatCurrency } from '@/shared/utils/currency'

/** Where a sum comes from as long as nobody has written what everything in it costs. */
export function EstimatedPart({ lines }: { lines: Parameters<typeof sumEstimated>[0] }) {
  const { t, locale } = useTranslation()
  const money = (amount: number) => formatCurrency(amount, undefined, { locale, decimals: 0 })
  const text = estimatedText(sumEstimated(lines), money, t)
  return (
    text && (
      <p className="estimated-part secondary">
        {text}{' '}
        {t('insurance.estimatedHint', 'An estimate can be a third off: write the real value into the item.')}
      </p>
    )
  )
}
