import { type LengthUnit, lengthFieldText, readLength } from '@/data/camera-optics'
import { useTranslation } from '@/i18n'
import { NumberField, type NumberFieldProps } from './NumberField'
import { useUnits } from './useUnits'

interface LengthFieldProps
  extends Omit<NumberFieldProps, 'unit' | 'writesUnit' | 'inputMode' | 'step' | 'read' | 'write'> {
  /** Metres or feet with inches; "small" ones are in millimetres or inches. */
  size?: 'distance' | 'small'
}

const steps: Readonly<Record<LengthUnit, number>> = { m: 10, mm: 1, ft: 25.4, in: 2.54 }

/** A length in the chosen units; its value is always in mm. Other units can be typed too: "8'6" or "250 cm". */
export function LengthField({ size = 'distance', ...field }: LengthFieldProps) {
  const { locale } = useTranslation()
  const isMetric = useUnits() === 'metric'
  const unit = size === 'distance' ? (isMetric ? 'm' : 'ft') : isMetric ? 'mm' : 'in'
  return (
    <NumberField
      {...field}
      unit={unit}
      writesUnit={unit === 'ft'}
      inputMode={unit === 'ft' ? 'text' : 'decimal'}
      step={steps[unit]}
      read={(text) => readLength(text, unit)}
      write={(mm) => lengthFieldText(mm, unit, locale)}
    />
  )
}
