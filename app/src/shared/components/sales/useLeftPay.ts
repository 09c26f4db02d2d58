import type { Offer } from '@/core/invoices'
import { extraLineName, figuresIn, isExtraLine, payLineName } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'

/** Names the pay that is left of a day, such as "Overtime 3:00 h". */
export function useLeftPay() {
  const { t, locale } = useTranslation()
  const figures = figuresIn(locale)
  return ({ left = [] }: Offer): string =>
    left
      .map((line) => {
        if (isExtraLine(line)) return extraLineName(line, t)
        const hours = line.hours ? `${figures.hours(line.hours)} h` : ''
        return [payLineName(line, { t, figures }), hours].filter(Boolean).join(' ')
      })
      .join(', ')
}
