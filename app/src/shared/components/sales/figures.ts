import { roundMoney } from '@common/money'
import { grossAmounts } from '@common/sales/grossAmounts'
import { lineNet, type PricedLine } from '@common/sales/totals'
import { unitName } from '@/data/invoices'
import { useTranslation } from '@/i18n'
import { priceDecimals, readNumber } from '@/shared/utils/readAmount'
import type { PriceDisplay } from './PriceDisplayToggle'

export { formatPrice, formatSum } from '@/shared/utils/readAmount'

export function readPrice(text: string, locale: string): number | undefined {
  const price = readNumber(text, locale)
  return price === undefined ? undefined : roundMoney(price, priceDecimals)
}

/** What stands beside a line, as on its paper: its net is rounded before tax is added. */
export const lineSum = (line: PricedLine, display: PriceDisplay): number =>
  (display === 'brutto' ? grossAmounts([line])[0] : lineNet(line)) ?? 0

/** How a unit is called behind a quantity. */
export function useUnitName() {
  const { t } = useTranslation()
  return (unit: string | undefined, quantity?: number): string => unitName(unit, t, quantity)
}
