/*
 * A number field for a length that is kept in pixels but typed in pixels or mm, depending on the
 * mode. The value is divided by the pixels per unit on its way in and multiplied on its way out,
 * so callers deal in pixels throughout.
 */
import type { SensorMode } from '@/data/devices'
import { longestSide, pictureSizeOf } from '@/data/framelines'
import { useTranslation } from '@/i18n'
import { numberFormat } from '@/shared/utils/numberFormat'
import { readNumber } from '@/shared/utils/readAmount'
import { KeptValue, NumberField } from '../../kit'

interface PictureLengthFieldProps {
  label: string
  mode: SensorMode | undefined
  /** The length in pixels of the drawn picture. */
  value: number
  onChange: (pixels: number) => void
  /** Offsets count in both directions. */
  isSigned?: boolean
}

/** In pixels, or in mm on the sensor where the catalogue knows no pixels. */
export function PictureLengthField({ mode, value, onChange, isSigned, ...field }: PictureLengthFieldProps) {
  const { locale } = useTranslation()
  const { width, isMeasured } = pictureSizeOf(mode)
  // Stays 1 when the sensor width is missing or 0, which avoids a division by 0. For an unmeasured
  // picture 4000 wide on a 20 mm sensor it is 200, so a value of 500 shows as 2.5 mm.
  const perUnit = isMeasured || !mode?.widthMm ? 1 : width / mode.widthMm
  const format = numberFormat(locale, {
    useGrouping: false,
    signDisplay: 'negative',
    maximumFractionDigits: perUnit === 1 ? 0 : 2,
  })
  // Rounded down, so that the largest amount doesn't exceed longestSide when turned back into
  // pixels.
  const most = Math.floor(longestSide / perUnit)
  return (
    <KeptValue value={value / perUnit} onChange={(amount) => onChange(amount * perUnit)}>
      {(kept) => (
        <NumberField
          {...field}
          {...kept}
          unit={perUnit === 1 ? 'px' : 'mm'}
          min={isSigned ? -most : 1}
          max={most}
          step={perUnit === 1 ? 1 : 0.1}
          read={(text) => readNumber(text, locale)}
          write={format.format}
        />
      )}
    </KeptValue>
  )
}
