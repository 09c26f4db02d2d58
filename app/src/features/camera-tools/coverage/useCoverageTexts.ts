import { useTranslation } from '@/i18n'
import { numberFormat } from '@/shared/utils/numberFormat'

export function useCoverageTexts() {
  const { t, locale } = useTranslation()
  /** A hair's breadth counts too: it is never "0.0 mm short". */
  const mm = (value: number) =>
    numberFormat(locale, { maximumFractionDigits: value < 0.1 ? 2 : 1 }).format(value)
  return {
    mm,
    verdicts: {
      full: t('lensCoverage.covers', 'Covers'),
      marginal: t('lensCoverage.nearly', 'Just short'),
      insufficient: t('lensCoverage.tooSmall', 'Too small'),
    },
    /** What a circle has more than the sensor needs, or, below 0, what it lacks. */
    difference: (spareMm: number) =>
      spareMm >= 0
        ? t('lensCoverage.spare', '{length} mm to spare', { length: mm(spareMm) })
        : t('lensCoverage.short', '{length} mm short', { length: mm(-spareMm) }),
  }
}

export const verdictOf = { full: 'good', marginal: 'near', insufficient: 'bad' } as const
