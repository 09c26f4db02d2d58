/*
 * Provides the fields for a line's shape and name, and a second pair for its width and height. The
 * fields write through different actions: a ratio goes to reshape, a side goes to resize together
 * with the squeeze, and the name goes to update, which leaves the shape alone.
 */
import { memo } from 'react'
import type { SensorMode } from '@/data/devices'
import { type FrameLine, lineLabel, readAspectRatio, wholeRatio } from '@/data/framelines'
import { useTranslation } from '@/i18n'
import { TextField } from '@/shared/components'
import { numberFormat } from '@/shared/utils/numberFormat'
import { KeptValue, NumberField } from '../../kit'
import { PictureLengthField } from './PictureLengthField'
import type { LineActions } from './useFrameLines'

interface LineSizeProps extends Pick<FrameLine, 'id' | 'aspectRatio' | 'formatName'> {
  /**
   * Whether the ratio can be typed here. Without it only the name is left, and the layout in pairs
   * goes too.
   */
  isLocked: boolean
  actions: LineActions
}

/** Fields for the shape and the name of a line. */
export const LineSize = memo(function LineSize({
  id,
  aspectRatio,
  formatName,
  isLocked,
  actions,
}: LineSizeProps) {
  const { t, locale } = useTranslation()
  // For ratios that wholeRatio gives no text for. At most three decimals are kept, so 2.3456 reads
  // 2.346 in English.
  const decimal = numberFormat(locale, { maximumFractionDigits: 3 })
  // An absent ratio counts as 1 in the number field. Clearing the name stores undefined, and the
  // placeholder then shows the label made from the ratio alone.
  return (
    <div className={isLocked ? 'pair' : undefined}>
      {isLocked && (
        <KeptValue value={aspectRatio ?? 1} onChange={(ratio) => actions.reshape(id, ratio)}>
          {(kept) => (
            <NumberField
              label={t('frameLineComposer.byRatio', 'Aspect ratio')}
              {...kept}
              min={0.1}
              max={10}
              step={0.01}
              read={readAspectRatio}
              write={(ratio) => wholeRatio(ratio) ?? decimal.format(ratio)}
            />
          )}
        </KeptValue>
      )}
      <TextField
        label={t('frameLineComposer.name', 'Name')}
        placeholder={lineLabel({ aspectRatio })}
        maxLength={60}
        value={formatName}
        onChange={(text) => actions.update(id, { formatName: text || undefined })}
      />
    </div>
  )
})

interface OwnSizeProps {
  id: string
  mode: SensorMode | undefined
  width: number | undefined
  height: number | undefined
  squeeze: number
  actions: LineActions
}

/**
 * Each field sends only its own side. The resize action merges it with the other side already in
 * the line before it works out the rest, so the two fields need not know each other.
 */
export const OwnSize = memo(function OwnSize({
  id,
  mode,
  width = 0,
  height = 0,
  squeeze,
  actions,
}: OwnSizeProps) {
  const { t } = useTranslation()
  return (
    <div className="pair">
      <PictureLengthField
        label={t('frameLineComposer.width', 'Width')}
        mode={mode}
        value={width}
        onChange={(pixels) => actions.resize(id, { frameLineW: pixels }, squeeze)}
      />
      <PictureLengthField
        label={t('frameLineComposer.height', 'Height')}
        mode={mode}
        value={height}
        onChange={(pixels) => actions.resize(id, { frameLineH: pixels }, squeeze)}
      />
    </div>
  )
})
