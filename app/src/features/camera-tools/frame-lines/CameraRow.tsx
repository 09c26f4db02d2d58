/*
 * Edits the camera, sensor mode, squeeze and lens of the frame line setup. It keeps no state: each
 * choice goes up through onChange as a partial setup, and choosing a lens can set the squeeze
 * along with it.
 */
import { memo, useCallback } from 'react'
import { squeezes } from '@/data/framelines'
import { useTranslation } from '@/i18n'
import { Select } from '@/shared/components'
import { numberFormat } from '@/shared/utils/numberFormat'
import { CameraFields, LensField } from '../kit'
import type { FrameLineSetup } from './frameLineSetup'

interface CameraRowProps extends Pick<FrameLineSetup, 'cam' | 'sm' | 'lens' | 'sq'> {
  /** Whether the catalogue knows the image circle of the lens. */
  hasCircle: boolean
  onChange: (fields: Partial<FrameLineSetup>) => void
}

/** The camera, mode and lens that the lines are drawn for. */
export const CameraRow = memo(function CameraRow({ cam, sm, lens, sq, hasCircle, onChange }: CameraRowProps) {
  const { t, locale } = useTranslation()
  const format = numberFormat(locale)
  // Camera and mode change in one update, and without a mode the name becomes "", so the last
  // camera's mode doesn't stay behind with the new one.
  const setCamera = useCallback(
    (name: string, mode: { name: string } | undefined) => onChange({ cam: name, sm: mode?.name ?? '' }),
    [onChange],
  )
  return (
    <div className="frame-line-camera">
      <CameraFields
        camera={cam}
        mode={sm}
        noneLabel={t('frameLineComposer.noCamera', 'No camera')}
        onChange={setCamera}
      />
      <Select
        className="squeeze"
        label={t('frameLineComposer.squeeze', 'Squeeze')}
        value={sq}
        options={squeezes.map((value) => ({ value, label: `${format.format(value)}×` }))}
        onChange={(value) => onChange({ sq: value })}
      />
      <LensField
        label={t('frameLineComposer.imageCircleOf', 'Image circle of')}
        noneLabel={t('frameLineComposer.noLens', 'No lens')}
        value={lens}
        hint={
          lens && !hasCircle
            ? t('frameLineComposer.noCircle', 'Nobody has noted its image circle yet')
            : undefined
        }
        onChange={(name, known) => {
          // Only a squeeze that the menu offers is taken over. For an unknown lens, or one with
          // another squeeze, nothing is spread into the update and the present choice stays.
          const squeeze = squeezes.find((value) => value === known?.squeeze)
          onChange({ lens: name, ...(squeeze && { sq: squeeze }) })
        }}
      />
    </div>
  )
})
