import type { Measure, ShimAdvice } from '@/data/camera-optics'
import { useTranslation } from '@/i18n'
import { numberFormat } from '@/shared/utils/numberFormat'
import { useUnits } from '../kit'

const mmPerThou = 0.0254

export function useShimTexts() {
  const { t, locale } = useTranslation()
  const isMetric = useUnits() === 'metric'
  const fixed = (value: number, decimals: number) =>
    numberFormat(locale, { minimumFractionDigits: decimals, maximumFractionDigits: decimals }).format(value)
  return {
    /** The thickness of a shim: "0.07 mm", or in thousandths of an inch. */
    thickness: (mm: number): Measure =>
      isMetric ? { value: fixed(mm, 2), unit: 'mm' } : { value: fixed(mm / mmPerThou, 1), unit: 'thou' },
    /** How far the flange is off: "66 µm", or in thousandths of an inch. */
    error: (mm: number): Measure =>
      isMetric
        ? { value: fixed(Math.abs(mm) * 1000, 0), unit: 'µm' }
        : { value: fixed(Math.abs(mm) / mmPerThou, 1), unit: 'thou' },
    millimetres: (mm: number) => fixed(mm, 2),
    whatToDo: ({ direction }: ShimAdvice) =>
      direction === 'remove' ? t('shims.takeOut', 'Take out') : t('shims.putIn', 'Put in'),
  }
}
