import { memo, useMemo } from 'react'
import { catalogLenses } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { KeptValue, NumberField } from '../../kit'
import { type LensSetup, limits } from '../dofSetup'
import { limitsOf, withFocalLength } from '../lensLimits'
import { useDofTexts } from '../useDofTexts'
import { Ring } from './Ring'
import { lensMarks, stopMarks, zoomMarks } from './ringMarks'

interface LensRingsProps extends LensSetup {
  onChange: (change: LensSetup) => void
}

/** The lens that is chosen, with what it can be set to. */
export function useLensLimits(name: string) {
  const { deviceCatalog } = useDeviceContext()
  return useMemo(() => {
    const lenses = catalogLenses(deviceCatalog)
    return {
      lenses,
      ...limitsOf(
        lenses.find((lens) => lens.name === name),
        lenses,
      ),
    }
  }, [deviceCatalog, name])
}

/** Stop and focal length. They stay as they are while the focus ring turns. */
export const LensRings = memo(({ lens, focalLength, aperture, onChange }: LensRingsProps) => {
  const { t } = useTranslation()
  const { number } = useDofTexts()
  const { lenses, focalLengths, isZoom, wideOpen } = useLensLimits(lens)
  const stops = useMemo(() => stopMarks(wideOpen, (value) => number(value, 2)), [wideOpen, number])
  const lengths = useMemo(() => {
    const [short = 0, long = 0] = focalLengths ?? []
    return isZoom ? zoomMarks(short, long, number) : lensMarks(focalLengths, number)
  }, [focalLengths, isZoom, number])
  const [shortest = 1, longest = 1] = (isZoom && focalLengths) || limits.focalLength
  const setAperture = (value: number) => onChange({ lens, focalLength, aperture: value })
  const setLength = (value: number) =>
    onChange(withFocalLength({ lens, focalLength, aperture }, value, lenses))
  return (
    <>
      <Ring
        label={t('dof.stop', 'Stop')}
        marks={stops}
        value={aperture}
        onChange={setAperture}
        shown={{ value: `T${number(aperture, 2)}`, unit: '' }}
        field={
          <KeptValue value={aperture} onChange={setAperture}>
            {(field) => (
              <NumberField
                aria-label={t('dof.stop', 'Stop')}
                {...field}
                min={wideOpen ?? limits.aperture[0]}
                max={limits.aperture[1]}
                step={0.1}
              />
            )}
          </KeptValue>
        }
      />
      <Ring
        label={t('dof.lens', 'Lens')}
        marks={lengths}
        value={focalLength}
        onChange={setLength}
        shown={{ value: number(focalLength), unit: 'mm' }}
        field={
          <KeptValue value={focalLength} onChange={setLength}>
            {(field) => (
              <NumberField
                aria-label={t('dof.focalLength', 'Focal length')}
                unit="mm"
                {...field}
                min={shortest}
                max={longest}
              />
            )}
          </KeptValue>
        }
      />
    </>
  )
})
