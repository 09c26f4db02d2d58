import { sensorPresets } from '@/data/camera-optics'
import { useTranslation } from '@/i18n'
import { Select } from '@/shared/components'
import { CameraFields, LensField, NumberField } from '../kit'
import { type CoverageSetup, circleLimits, sensorLimits } from './coverageSetup'

interface CoverageFieldsProps {
  setup: CoverageSetup
  change: (fields: Partial<CoverageSetup>) => void
}

export function CoverageFields({ setup, change }: CoverageFieldsProps) {
  const { t } = useTranslation()
  const { camera, widthMm, heightMm } = setup
  const sizes = { min: sensorLimits[0], max: sensorLimits[1], step: 0.1, unit: 'mm' }
  const formats = {
    fullFrame: t('lensCoverage.fullFrame', 'Full frame'),
    super35: t('lensCoverage.super35', 'Super 35'),
    super16: t('lensCoverage.super16', 'Super 16'),
    microFourThirds: t('lensCoverage.microFourThirds', 'Micro 4/3'),
  }
  return (
    <>
      <CameraFields
        camera={camera}
        mode={setup.mode}
        onChange={(name, mode) =>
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
          )
        }
      />
      {!camera && (
        <Select
          label={t('lensCoverage.format', 'Format')}
          placeholder={t('lensCoverage.ownSize', 'Own size')}
          value={
            sensorPresets.find((preset) => preset.widthMm === widthMm && preset.heightMm === heightMm)?.id ??
            null
          }
          options={sensorPresets.map(({ id }) => ({ value: id, label: formats[id] }))}
          onChange={(id) => {
            const preset = sensorPresets.find((other) => other.id === id)
            if (preset) change({ widthMm: preset.widthMm, heightMm: preset.heightMm })
          }}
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
      <LensField
        value={setup.lens}
        onChange={(name, lens) =>
          change(name ? { lens: name, imageCircleMm: lens?.imageCircleMm ?? null } : { lens: '' })
        }
      />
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
