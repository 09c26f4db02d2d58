/*
 * Edits how a line is drawn: its colour, dash style, thickness and the shading around it. Each
 * control shows a field of the line, or the default where the field is absent, and sends a change
 * of that field alone to actions.update, which merges it into the line with this id.
 */
import { memo } from 'react'
import { defaultColor, type FrameLine, lineStyles, thicknesses } from '@/data/framelines'
import { useTranslation } from '@/i18n'
import { Select, ToggleSwitch } from '@/shared/components'
import { ColorChoice } from './ColorChoice'
import { useLineTexts } from './lineTexts'
import type { LineActions } from './useFrameLines'

/**
 * Single fields instead of the whole line let memo skip the render when something else changes,
 * such as an offset.
 */
interface LineLookProps extends Pick<FrameLine, 'id' | 'color' | 'lineStyle' | 'thickness' | 'shaded'> {
  actions: LineActions
}

/**
 * Switching the shading off stores undefined and not false, so the line looks again like one that
 * was never shaded.
 */
export const LineLook = memo(function LineLook({
  id,
  color = defaultColor,
  lineStyle = 'solid',
  thickness = 'thin',
  shaded = false,
  actions,
}: LineLookProps) {
  const { t } = useTranslation()
  const { styles, widths } = useLineTexts()
  return (
    <>
      <ColorChoice value={color} onChange={(next) => actions.update(id, { color: next })} />
      <div className="pair">
        <Select
          label={t('frameLineComposer.style', 'Line')}
          value={lineStyle}
          options={lineStyles.map((value) => ({ value, label: styles[value] }))}
          onChange={(next) => actions.update(id, { lineStyle: next })}
        />
        <Select
          label={t('frameLineComposer.thickness', 'Thickness')}
          value={thickness}
          options={thicknesses.map((value) => ({ value, label: widths[value] }))}
          onChange={(next) => actions.update(id, { thickness: next })}
        />
      </div>
      <ToggleSwitch
        label={t('frameLineComposer.shade', 'Darken the outside')}
        checked={shaded}
        onChange={() => actions.update(id, { shaded: !shaded || undefined })}
      />
    </>
  )
})
