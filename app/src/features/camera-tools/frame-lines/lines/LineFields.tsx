/*
 * Shows all settings of one line and sends each change through `actions` under the line's id. A
 * line takes its size either from its ratio and a scale or from a typed width and height, and
 * `aspectLock` decides which of the two controls appears. The names of the other lines travel as
 * JSON text: a new array would differ at each render, while equal text compares as equal.
 */
import type { SensorMode } from '@/data/devices'
import { computeFrameLineMetrics, type FrameLine, lineLabel } from '@/data/framelines'
import { useTranslation } from '@/i18n'
import { ToggleSwitch } from '@/shared/components'
import { RangeSlider } from '@/shared/components/RangeSlider'
import { LineLook } from './LineLook'
import { LinePlace } from './LinePlace'
import { LineSize, OwnSize } from './LineSize'
import type { LineActions } from './useFrameLines'
import './LineFields.css'

interface LineFieldsProps {
  line: FrameLine
  lines: readonly FrameLine[]
  /**
   * May be undefined, and is passed on as it is to the metrics and to the parts.
   */
  mode: SensorMode | undefined
  squeeze: number
  actions: LineActions
}

/** Everything about one line. Its parts get single values: a moving slider draws none of the others anew. */
export function LineFields({ line, lines, mode, squeeze, actions }: LineFieldsProps) {
  const { t } = useTranslation()
  const { id, aspectRatio, formatName } = line
  // Only an explicit false unlocks; a line that has no `aspectLock` is sized by its ratio.
  const isLocked = line.aspectLock !== false
  // Stored as a fraction, shown as whole percent: 0.95 becomes 95, and a line without scaling
  // counts as 100. The slider divides by 100 on the way back.
  const percent = Math.round((line.scaling ?? 1) * 100)
  // Switches to typed sizes without a jump: the size that the line has now becomes its first typed
  // one. Switching back only clears `aspectLock`, so `scaling`, which isn't touched here, applies
  // again.
  const keepSize = () => {
    // Must be computed while the line is still locked, since the result depends on its ratio and
    // scale. A width or height of 0 is stored as undefined, so no line gets a typed size of zero.
    const { widthPx, heightPx } = computeFrameLineMetrics(mode, line, squeeze)
    actions.update(id, {
      aspectLock: false,
      frameLineW: widthPx || undefined,
      frameLineH: heightPx || undefined,
    })
  }
  return (
    <section className="frame-line-fields" aria-label={lineLabel(line)}>
      <LineSize
        id={id}
        aspectRatio={aspectRatio}
        formatName={formatName}
        isLocked={isLocked}
        actions={actions}
      />
      {isLocked ? (
        <RangeSlider
          label={t('frameLineComposer.scale', 'Scale')}
          min={10}
          max={100}
          value={percent}
          onChange={(next) => actions.update(id, { scaling: next / 100 })}
          text={t('frameLineComposer.percent', '{percent}%', { percent })}
        />
      ) : (
        <OwnSize
          id={id}
          mode={mode}
          width={line.frameLineW}
          height={line.frameLineH}
          squeeze={squeeze}
          actions={actions}
        />
      )}
      <LinePlace
        id={id}
        mode={mode}
        offsetLeft={line.offsetLeft}
        offsetTop={line.offsetTop}
        alignTo={line.alignTo}
        others={namesOfOthers(lines, id)}
        actions={actions}
      />
      <LineLook
        id={id}
        color={line.color}
        lineStyle={line.lineStyle}
        thickness={line.thickness}
        shaded={line.shaded}
        actions={actions}
      />
      <ToggleSwitch
        label={t('frameLineComposer.bySize', 'Type width and height')}
        checked={!isLocked}
        onChange={() => (isLocked ? keepSize() : actions.update(id, { aspectLock: undefined }))}
      />
    </section>
  )
}

/** The names of the other lines as one text, which stays equal as long as they do. */
const namesOfOthers = (lines: readonly FrameLine[], id: string) =>
  JSON.stringify(lines.filter((line) => line.id !== id).map((line) => [line.id, lineLabel(line)]))
