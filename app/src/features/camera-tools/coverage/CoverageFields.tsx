/*
 * Shows the inputs for a sensor and a lens, each of them either picked by name or typed as
 * figures. Nothing is stored here: the values come from setup, and edits leave through change as
 * partial updates. Picking a name also writes the figures that belong to it, so the number fields
 * show what the verdict is reckoned with.
 */
import { useCallback } from 'react'
import { sensorPresets } from '@/data/camera-optics'
import type { CatalogLens, SensorMode } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { CameraFields, LensField, NumberField } from '../kit'
import { type CoverageSetup, circleLimits, sensorLimits } from './coverageSetup'
import { FormatField } from './FormatField'

interface CoverageFieldsProps {
  setup: CoverageSetup
  change: (fields: Partial<CoverageSetup>) => void
}

export function CoverageFields({ setup, change }: CoverageFieldsProps) {
  const { t } = useTranslation()
  const { camera, widthMm, heightMm } = setup
  // Both sides of the sensor share the limits that also apply when a stored setup is read.
  const sizes = { min: sensorLimits[0], max: sensorLimits[1], step: 0.1, unit: 'mm' }
  // Emptying the camera clears only the names and keeps width and height, so the format field can
  // go on from the same size. A camera without a known mode size sets both to null, or the size of
  // the camera before would pass for its own.
  const chooseCamera = useCallback(
    (name: string, mode: SensorMode | undefined) =>
      change(
        name
          ? {
              camera: name,
              mode: mode?.name ?? '',
              // What the catalogue doesn't know is to be filled in.
              widthMm: mode?.widthMm ?? null,
              heightMm: mode?.heightMm ?? null,
            }
          : { camera: '', mode: '' },
      ),
    [change],
  )
  // Works like chooseCamera: a lens with no known circle sets null, while an emptied name leaves
  // the last circle in its field.
  const chooseLens = useCallback(
    (name: string, lens: CatalogLens | undefined) =>
      change(name ? { lens: name, imageCircleMm: lens?.imageCircleMm ?? null } : { lens: '' }),
    [change],
  )
  return (
    <>
      <CameraFields camera={camera} mode={setup.mode} onChange={chooseCamera} />
      {!camera && (
        <FormatField
          value={
            sensorPresets.find((preset) => preset.widthMm === widthMm && preset.heightMm === heightMm)?.id ??
            null
          }
          change={change}
        />
      )}
      <div className="pair">
        <NumberField
          label={t('lensCoverage.width', 'Width')}
          {...sizes}
          value={widthMm}
          onChange={(width) => change({ widthMm: width })}
        />
        <NumberField
          label={t('lensCoverage.height', 'Height')}
          {...sizes}
          value={heightMm}
          onChange={(height) => change({ heightMm: height })}
        />
      </div>
      <hr />
      <LensField value={setup.lens} onChange={chooseLens} />
      <NumberField
        label={t('lensCoverage.imageCircle', 'Image circle')}
        unit="mm"
        min={circleLimits[0]}
        max={circleLimits[1]}
        step={0.1}
        value={setup.imageCircleMm}
        onChange={(imageCircleMm) => change({ imageCircleMm })}
      />
    </>
  )
}
