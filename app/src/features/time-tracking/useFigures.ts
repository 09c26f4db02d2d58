import { useMemo } from 'react'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { currencyOf, figuresIn } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { getCurrencySign } from '@/shared/utils/currency'

/** How this page writes hours and amounts. */
export function useFigures() {
  const { locale } = useTranslation()
  return useMemo(() => figuresIn(locale), [locale])
}

/** "€", or the letters of a currency without a sign. */
export function useCurrencySign(sheet: TimesheetProject): string {
  const { locale } = useTranslation()
  const currency = currencyOf(sheet)
  return useMemo(() => {
    try {
      return getCurrencySign(locale, currency)
    } catch {
      return currency // The currency is half typed, or comes from an old file.
    }
  }, [locale, currency])
}
