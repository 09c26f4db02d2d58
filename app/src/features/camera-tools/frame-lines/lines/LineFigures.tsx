/*
 * Turns one line into a short definition list: its size in pixels, its distance from the left and
 * top, its size on the sensor and its image circle. All figures come from one call of
 * computeFrameLineMetrics. Each row is either a pair of name and value or false, and the rows
 * without figures drop out before anything is rendered.
 */
import type { SensorMode } from '@/data/devices'
import { computeFrameLineMetrics, type FrameLine, pictureSizeOf } from '@/data/framelines'
import { useTranslation } from '@/i18n'
import { numberFormat } from '@/shared/utils/numberFormat'
import { useUnits } from '../../kit'
import './LineFigures.css'

interface LineFiguresProps {
  line: FrameLine
  mode: SensorMode
  squeeze: number
}

/** What a line leaves of picture and sensor. */
export function LineFigures({ line, mode, squeeze }: LineFiguresProps) {
  const { t, locale } = useTranslation()
  const isMetric = useUnits() === 'metric'
  const metrics = computeFrameLineMetrics(mode, line, squeeze)
  const { isMeasured } = pictureSizeOf(mode)
  const format = numberFormat(locale, { maximumFractionDigits: 3 })
  const size = (width: number, height: number, unit: string) =>
    `${format.format(width)} × ${format.format(height)} ${unit}`
  // Without grouping, a width of 4096 reads 4096 and not 4,096.
  const pixels = numberFormat(locale, { useGrouping: false })
  // An aligned line lies elsewhere than its own figures say.
  const hasPlace = isMeasured && !line.alignTo
  // A condition that fails leaves false in its slot, which the filter at the end removes. A
  // widthMm of 0 thus hides both the sensor size and the image circle. The translated name is also
  // the key, so no two rows may share one.
  const rows = [
    isMeasured && [
      t('frameLineComposer.picture', 'Picture'),
      `${pixels.format(metrics.widthPx)} × ${pixels.format(metrics.heightPx)}`,
    ],
    hasPlace && [
      t('frameLineComposer.fromEdge', 'From left and top'),
      `${pixels.format(metrics.leftOffset)}, ${pixels.format(metrics.topOffset)} px`,
    ],
    metrics.widthMm > 0 && [
      t('frameLineComposer.onSensor', 'On the sensor'),
      isMetric
        ? size(metrics.widthMm, metrics.heightMm, 'mm')
        : size(metrics.widthInch, metrics.heightInch, 'in'),
    ],
    metrics.widthMm > 0 && [
      t('frameLineComposer.imageCircle', 'Image circle'),
      isMetric
        ? `${format.format(metrics.imageCircleMm)} mm`
        : `${format.format(metrics.imageCircleInch)} in`,
    ],
  ].filter((row) => row !== false)
  return (
    <dl className="frame-line-figures">
      {rows.map(([name, value]) => (
        <div key={name}>
          <dt>{name}</dt>
          <dd>{value}</dd>
        </div>
      ))}
    </dl>
  )
}
