import { getLocale } from '@/i18n'
import { numberFormat } from '@/shared/utils/numberFormat'
import { currencyUnit, formatSum } from '@/shared/utils/readAmount'
import type { FieldDescriptor } from './searchKind'

/** An amount as people write it in German and in English, with and without thousands apart, and with its currency. */
export function amountField(amount: number | undefined, currency = 'EUR'): FieldDescriptor {
  if (!amount) return { key: 'amount', value: undefined }
  const written = ['de', 'en'].flatMap((locale) =>
    [true, false].map((useGrouping) =>
      numberFormat(locale, { minimumFractionDigits: 2, maximumFractionDigits: 2, useGrouping }).format(
        Math.abs(amount),
      ),
    ),
  )
  return {
    key: 'amount',
    value: [currency, currencyUnit(currency), ...new Set(written)].join(' '),
    shown: `${formatSum(amount, getLocale())} ${currencyUnit(currency)}`,
  }
}
