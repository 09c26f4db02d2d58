import { useTranslation } from '@/i18n'
import { getCurrencySign } from '@/shared/utils/currency'
import { formatAmount } from '@/shared/utils/readAmount'

const thousand = 1000

/** "1,240 €" */
export function useMoney() {
  const { locale } = useTranslation()
  const currency = getCurrencySign(locale)
  const format = (amount: number) => formatAmount(amount, locale)
  return {
    currency,
    format,
    money: (amount: number) => `${format(amount)} ${currency}`,
    /** "18k", where a whole figure wouldn't fit. */
    short: (amount: number) =>
      amount >= 10 * thousand ? `${format(Math.round(amount / thousand))}k` : format(Math.round(amount)),
  }
}
