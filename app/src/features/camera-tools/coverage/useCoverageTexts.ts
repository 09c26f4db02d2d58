import type { Coverage } from '@/data/camera-optics'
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
    difference: ({ spareMm }: Coverage) =>
      spareMm >= 0
        ? t('lensCoverage.spare', '{length} mm to spare', { length: mm(spareMm) })
        : t('lensCoverage.short', '{length} mm short', { length: mm(-spareMm) }),
  }
}

export const verdictOf = { full: 'good', marginal: 'near', insufficient: 'bad' } as const
