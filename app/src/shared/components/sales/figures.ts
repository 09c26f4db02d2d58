import { roundMoney } from '@common/money'
import { unitName } from '@/data/invoices'
import { useTranslation } from '@/i18n'
import { priceDecimals, readNumber } from '@/shared/utils/readAmount'

export { formatPrice, formatSum } from '@/shared/utils/readAmount'

export function readPrice(text: string, locale: string): number | undefined {
  const price = readNumber(text, locale)
  return price === undefined ? undefined : roundMoney(price, priceDecimals)
}

/** How a unit is called behind a quantity. */
export function useUnitName() {
  const { t } = useTranslation()
  return (unit: string | undefined, quantity?: number): string => unitName(unit, t, quantity)
}
