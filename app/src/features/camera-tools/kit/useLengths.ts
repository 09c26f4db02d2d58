import { useMemo } from 'react'
import { lengthFieldText, type Measure, measure, measureText } from '@/data/camera-optics'
import { useTranslation } from '@/i18n'
import { useUnits } from './useUnits'

/** Writes lengths in the chosen units and the language of the page. */
export function useLengths() {
  const { locale } = useTranslation()
  const units = useUnits()
  return useMemo(() => {
    const of = (mm: number, decimals?: 2 | 3) => measure(mm, units, { locale, decimals })
    return {
      units,
      measure: of,
      text: (mm: number, decimals?: 2 | 3) => measureText(mm, units, { locale, decimals }),
      /** A small length as `LengthField` shows it: "152 mm" or "5.98 in". */
      small: (mm: number) => {
        const unit = units === 'metric' ? 'mm' : 'in'
        return `${lengthFieldText(mm, unit, locale)} ${unit}`
      },
      /** "0.38 – 1.15" in m or "8.9 in – 3′ 3.4″": the unit is said once where it holds for both, or one has no end. */
      range: (fromMm: number, toMm: number): Measure => {
        const from = of(fromMm)
        const to = of(toMm)
        const isOne = from.unit === to.unit || !Number.isFinite(toMm)
        const start = isOne ? from.value : `${from.value} ${from.unit}`.trim()
        return { value: `${start} – ${to.value}`, unit: isOne ? from.unit : to.unit }
      },
    }
  }, [locale, units])
}
