import { roundMoney } from '@common/money'
import { useTranslation } from '@/i18n'
import { numberFormat } from '@/shared/utils/numberFormat'
import { readNumber } from '@/shared/utils/readAmount'

const written = (amount: number, locale: string, maximumFractionDigits: number) =>
  numberFormat(locale, { minimumFractionDigits: 2, maximumFractionDigits }).format(amount).replace('-', '−')

/** "4,800.00": columns of money always have their cents. */
export const formatSum = (amount: number, locale: string): string => written(roundMoney(amount), locale, 2)

/** A kilometre may cost 0.305. */
const priceDecimals = 4
export const formatPrice = (price: number, locale: string): string => written(price, locale, priceDecimals)
export function readPrice(text: string, locale: string): number | undefined {
  const price = readNumber(text, locale)
  return price === undefined ? undefined : roundMoney(price, priceDecimals)
}

/** How a unit is called behind a quantity. */
export function useUnitName() {
  const { t, tPlural } = useTranslation()
  return (unit: string | undefined, quantity = 2): string => {
    const names: Readonly<Record<string, string>> = {
      pcs: t('invoices.unit.pcs', 'pcs'),
      flat: t('invoices.unit.flat', 'flat'),
      hour: t('invoices.unit.hour', 'h'),
      percent: '%',
      day: tPlural('invoices.unit.day', quantity, { one: 'day', other: 'days' }),
      sqm: 'm²',
      m: 'm',
      kg: 'kg',
      t: 't',
      lfm: t('invoices.unit.lfm', 'lin. m'),
      cbm: 'm³',
      km: 'km',
      liter: 'l',
    }
    return (unit && Object.hasOwn(names, unit) && names[unit]) || (unit ?? '')
  }
}
