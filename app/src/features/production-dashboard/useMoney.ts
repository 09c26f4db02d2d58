import { useTranslation } from '@/i18n'
import { getCurrencySign } from '@/shared/utils/currency'
import { formatAmount } from '@/shared/utils/readAmount'

/** "1,240 €" */
export function useMoney() {
  const { locale } = useTranslation()
  const currency = getCurrencySign(locale)
  const format = (amount: number) => formatAmount(amount, locale)
  return { currency, format, money: (amount: number) => `${format(amount)} ${currency}` }
}
