/*
 * Draws the fields for camera and lens and those for the scene, and turns what is entered into
 * partial changes of the setup. Plain figures go to onChange directly, while a new camera or lens
 * goes as a function of the setup before, because it also affects figures that these components
 * aren't given. KeptValue stands between a figure that must exist and a field that may be empty
 * for a moment.
 */
import { memo } from 'react'
import { catalogLenses, findCatalogDeviceId } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { Select } from '@/shared/components'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { CameraFields, KeptValue, LengthField, LensField, NumberField } from '../kit'
import { type DofSetup, limits, withCamera } from './dofSetup'
import { withinReach, withLens } from './lensLimits'
import { useDofTexts } from './useDofTexts'

// Both get single figures and no setup: lists of the catalogue would otherwise be drawn with each turn of a ring.
interface Editing {
  /**
   * Has to stay the same function between renders, or memo would draw both groups again each time.
   */
  onChange: (change: Partial<DofSetup> | ((before: DofSetup) => Partial<DofSetup>)) => void
}

type Gear = Pick<DofSetup, 'camera' | 'sensorMode' | 'lens' | 'sensorWidthMm' | 'sensorHeightMm'>

/** Camera and lens, from the catalogue or typed. */
export const GearFields = memo((props: Gear & Editing) => {
  const { camera, sensorMode, lens, sensorWidthMm, sensorHeightMm, onChange } = props
  const { t } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  const size = (name: 'sensorWidthMm' | 'sensorHeightMm', label: string, value: number) => (
    <KeptValue value={value} onChange={(mm) => onChange({ [name]: mm })}>
      {(field) => (
        <NumberField
          label={label}
          unit="mm"
          {...field}
          min={limits.sensor[0]}
          max={limits.sensor[1]}
          step={0.1}
        />
      )}
    </KeptValue>
  )
  // For a lens the order matters: withLens first fits focal length and stop to the new lens, then
  // withinReach looks that lens up by name and moves the focus out if it is too near. A zoom of 24
  // to 70 mm at T2.8 turns 100 mm at T1.4 into 70 mm at T2.8.
  return (
    <>
      <CameraFields
        camera={camera}
        mode={sensorMode}
        onChange={(name, mode) =>
          onChange((before) =>
            withCamera(
              before,
              { camera: name, selectedCameraId: findCatalogDeviceId(deviceCatalog, name) },
              mode,
            ),
          )
        }
      />
      {!camera && (
        <div className="pair">
          {size('sensorWidthMm', t('dof.sensorWidth', 'Sensor width'), sensorWidthMm)}
          {size('sensorHeightMm', t('dof.sensorHeight', 'Height'), sensorHeightMm)}
        </div>
      )}
      <LensField
        value={lens}
        onChange={(name, found) =>
          onChange((before) =>
            withinReach(before, withLens(before, name, found), catalogLenses(deviceCatalog)),
          )
        }
      />
    </>
  )
})

const teleconverters = [1, 1.4, 1.7, 2]

interface SceneFigures
  extends Pick<DofSetup, 'teleconverter' | 'customCoC' | 'subjectDistance' | 'backgroundDistance'> {
  /** The sensor's circle of confusion, which counts while no other is typed. */
  sensorCoC: number
}

/** What is seldom changed, and the scene in figures. */
export const SceneFields = memo((props: SceneFigures & Editing) => {
  const { teleconverter, customCoC, sensorCoC, subjectDistance, backgroundDistance, onChange } = props
  const { t } = useTranslation()
  const { number, coc } = useDofTexts()
  // The present factor joins the list because a stored setup may hold any from 0.5 to 4: 1.25
  // gives 1, 1.25, 1.4, 1.7, 2. The set keeps a usual one from appearing twice.
  const factors = [...new Set([...teleconverters, teleconverter])].sort((a, b) => a - b)
  // The setup counts in metres and the field in millimetres: 3 m is shown as 3000, and 4500 typed
  // comes back as 4.5. `from` is in metres too.
  const distance = (
    label: string,
    metres: number,
    from: number,
    change: (metres: number) => Partial<DofSetup>,
  ) => (
    <KeptValue value={metres * 1000} onChange={(mm) => onChange(change(mm / 1000))}>
      {(field) => <LengthField label={label} {...field} min={from * 1000} max={limits.distance[1] * 1000} />}
    </KeptValue>
  )
  // The background can't be set nearer than the person. A person moved from 3 to 12 m takes a
  // background at 10 m along to 12 m, while one moved to 5 m leaves it at 10. For the circle of
  // confusion, 0 means that none is typed: the field is then empty and shows the sensor's own as
  // placeholder, so it needs no KeptValue.
  return (
    <>
      <div className="pair">
        {distance(t('dof.person', 'Person'), subjectDistance, limits.distance[0], (metres) => ({
          subjectDistance: metres,
          backgroundDistance: Math.max(metres, backgroundDistance),
        }))}
        {distance(t('dof.background', 'Background'), backgroundDistance, subjectDistance, (metres) => ({
          backgroundDistance: metres,
        }))}
      </div>
      <div className="pair">
        <Select
          label={t('dof.teleconverter', 'Teleconverter')}
          value={teleconverter}
          options={factors.map((value) => ({
            value,
            label: value === 1 ? t('dof.none', 'None') : `${number(value, 2)}×`,
          }))}
          onChange={(factor) => onChange({ teleconverter: factor })}
        />
        <NumberField
          label={t('dof.coc', 'Circle of confusion')}
          unit="mm"
          placeholder={coc(sensorCoC)}
          value={customCoC || null}
          onChange={(mm) => onChange({ customCoC: mm ?? 0 })}
          min={limits.coc[0]}
          max={limits.coc[1]}
          step={0.001}
        />
      </div>
    </>
  )
})
